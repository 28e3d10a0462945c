#include "printticket/features/watermark_parts.h"

#include "config/config_watermarks.h"
#include "pal/decimal_text.h"
#include "printticket/features/embedded_file.h"

QName WatermarkParameters::propertyOf(const WatermarkPart& part) const {
    return _exception ? QName{uri::privateTicket, part.property.local} : part.property;
}

// "PageWatermarkTextAngle", "DocumentWatermarkExceptionTextAngle2"
QName WatermarkParameters::nameOf(const WatermarkPart& part) const {
    WideText name = _exception ? TEXT("DocumentWatermarkException") : TEXT("PageWatermark");
    name += part.parameter;
    if (_exception) name += DecimalText(_exception);
    return {propertyOf(part).uri, _document.Keep(name)};
}

SchemaElement WatermarkParameters::refer(const SchemaElement& option, const WatermarkPart& part) const {
    return option.AddScoredParameter(propertyOf(part), nameOf(part));
}

void WatermarkParameters::refer(const SchemaElement& option, Parts parts) const {
    for (const WatermarkPart& part : parts)
        refer(option, part);
}

void WatermarkParameters::define(Parts parts) const {
    const WideText defaultColor = ConfigFormatDefaultWatermarkColor(_document.configuration());
    for (const WatermarkPart& part : parts) {
        if (const auto* const numbers = std::get_if<IntegerLimits>(&part.limits)) {
            _document.WriteParameter(IntegerParameter{nameOf(part), part.text, *numbers});
            continue;
        }
        StringParameter parameter = {nameOf(part), part.text, std::get<StringLimits>(part.limits)};
        if (part.property == Mark::color.property) parameter.limits.defaultText = defaultColor;
        _document.WriteParameter(parameter);
    }
}

void WatermarkParameters::write(const WatermarkPart& part, LONG value) const {
    _document.AddIntegerParameterInit(nameOf(part), value);
}

void WatermarkParameters::write(const WatermarkPart& part, WideView value) const {
    _document.AddStringParameterInit(nameOf(part), value);
}

void WatermarkParameters::write(const TextWatermarkValues& values) const {
    write(Mark::text, values.text);
    write(Mark::font, values.font);
    write(Mark::outline, values.outline);
    write(Mark::bold, values.bold);
    write(Mark::italic, values.italic);
    write(Mark::size, values.size);
    write(Mark::angle, values.angle);
    write(Mark::color, values.color);
    write(Mark::rightToLeft, values.rightToLeft);
}

std::optional<LONG> WatermarkParameters::readNumber(const SchemaElement& option, const WatermarkPart& part) const {
    return option.GetReferencedIntegerParameter(propertyOf(part));
}

std::optional<WideView> WatermarkParameters::readText(const SchemaElement& option, const WatermarkPart& part) const {
    return option.GetReferencedStringParameter(propertyOf(part));
}

void EmbedWatermarkFile(const SchemaElement& property, WideView path) {
    PtEmbedFileAsBase64(property.AddProperty("Embedded"_qim), path);
}
