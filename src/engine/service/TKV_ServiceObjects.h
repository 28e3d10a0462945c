// The four objects of the job-ticket service, and the way in which it passes calls on to them:
//
//     LONG getMediaCount() { return ask(&TKV_Media::getMediaCount); }
#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/media/TKV_Media.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/ticket/TKV_JobTicket.h"
#include "engine/validation/TKV_Validation.h"

class TKV_ServiceObjects {
  public:
    // What the service's status is besides the results of the ticket and of the preferences; 0 is success.
    enum Status : LONG {
        kValidatorFailed = -1001,
        kNoPreference = -1002,
        kNoTicket = -1003,
        kNoMedia = -1004,
        kNoValidation = -1005,
        kBadIndex = -1007,
        kNoTicketOutput = -1008,
    };

  protected:
    // The object whose operation it is does the work. Where that object is missing, the status says so, and the result
    // is 0, false or nothing, or the one that is given.
    template <typename Object, typename Operation, typename... Arguments>
    auto ask(Operation Object::*operation, Arguments&&... arguments) {
        note<Object>();
        return peek(operation, std::forward<Arguments>(arguments)...);
    }
    template <typename Answer, typename Object, typename Operation, typename... Arguments>
    auto askOr(Answer otherwise, Operation Object::*operation, Arguments&&... arguments) {
        note<Object>();
        return peekOr(otherwise, operation, std::forward<Arguments>(arguments)...);
    }

    // The same, but the status stays as it is.
    template <typename Object, typename Operation, typename... Arguments>
    auto peek(Operation Object::*operation, Arguments&&... arguments) {
        using Answer = AnswerOf<Object, Operation, Arguments...>;
        Object* object = own(static_cast<Object*>(nullptr)).first;
        return object ? Answer(std::invoke(operation, *object, std::forward<Arguments>(arguments)...)) : Answer();
    }
    template <typename Answer, typename Object, typename Operation, typename... Arguments>
    auto peekOr(Answer otherwise, Operation Object::*operation, Arguments&&... arguments) {
        if (own(static_cast<Object*>(nullptr)).first) return peek(operation, std::forward<Arguments>(arguments)...);
        return static_cast<AnswerOf<Object, Operation, Arguments...>>(otherwise);
    }

    // For the ticket's text, which a service may be made to keep back.
    bool makesTicketText() {
        if (!_ticketOutput) _status = kNoTicketOutput;
        return _ticketOutput;
    }

    LONG _status = 0;
    bool _ticketOutput = true;
    std::unique_ptr<TKV_Media> _media;
    std::unique_ptr<TKV_Preference> _preference;
    std::unique_ptr<TKV_JobTicket> _ticket;
    std::unique_ptr<TKV_Validation> _validation;

  private:
    template <typename Object, typename Operation, typename... Arguments>
    using AnswerOf = std::decay_t<std::invoke_result_t<Operation Object::*, Object&, Arguments...>>;

    std::pair<TKV_Media*, Status> own(TKV_Media*) const { return {_media.get(), kNoMedia}; }
    std::pair<TKV_Preference*, Status> own(TKV_Preference*) const { return {_preference.get(), kNoPreference}; }
    std::pair<TKV_JobTicket*, Status> own(TKV_JobTicket*) const { return {_ticket.get(), kNoTicket}; }
    std::pair<TKV_Validation*, Status> own(TKV_Validation*) const { return {_validation.get(), kNoValidation}; }

    template <typename Object>
    void note() {
        const auto [object, missing] = own(static_cast<Object*>(nullptr));
        if (!object) _status = missing;
    }
};
