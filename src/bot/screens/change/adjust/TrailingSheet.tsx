/*
 * Edits how the range of a spot grid trails the price: a switch, a candle interval and a
 * percentage. The fields start with the bot's current settings, or with defaults where it has
 * none. At each render they are combined into one `choice`, which is compared with the order to
 * enable the button and is also what gets sent.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { changeTrailing, hasMovingOption } from '@/bot/change/adjust/trailing';
import { fractionOf, percentFieldValue } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import { intervalText } from '@/bot/orders/intervals';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { Notes } from '@/bot/screens/components/Notes';
import { OptionRow } from '@/bot/screens/create/components/OptionRow';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { useChoice } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';

/** Candle intervals in seconds. */
const periods = { '1m': 60, '5m': 300, '15m': 900, '30m': 1800, '1h': 3600, '4h': 14_400, '1d': 86_400 };
/**
 * Serves both as the initial interval of a bot without one and as the option that is labelled as
 * recommended.
 */
const recommendedPeriod = '1m';
/** By default, the range moves up once the simple moving average (sma) of 60 candles is 1% above it. */
const defaults = { type: 'sma', param: '60', percent: '1' };

/** Lets the price range of a running spot grid bot follow rising prices, or stops that. */
const TrailingSheet = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  // The bot's current settings. Only grids since version 3 can have a trailing range.
  const current = gridSinceV3(order);
  const [isOn, setOn] = useChoice('isOn', current?.movingOpened ?? false);
  const [period, setPeriod] = useChoice('period', current?.movingIndicatorInterval ?? recommendedPeriod);
  // `||` instead of `??`, so that an empty field text is also replaced by the default of 1%.
  const [percent, setPercent] = useState(
    percentFieldValue(current?.movingTrailingUpParam) || defaults.percent,
  );
  // Indicator type and parameter have no field in this sheet. The bot's own values are passed on,
  // so changing the interval or percentage doesn't reset them.
  const choice = {
    movingIndicatorType: current?.movingIndicatorType ?? defaults.type,
    movingIndicatorInterval: period,
    movingIndicatorParam: current?.movingIndicatorParam ?? defaults.param,
    // 0 turns the trailing range off.
    movingTrailingUpParam: isOn ? fractionOf(percent) : '0',
  };
  // While the switch is off, the percentage in `choice` is 0 whatever the hidden field contains.
  // That is why an invalid percentage blocks the button only while the switch is on.
  const isUnchanged = hasMovingOption(order, choice);
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_trailing_title')}
      action={st('bot_basket_button')}
      isDisabled={isUnchanged || (isOn && !isPositive(percent))}
      onSend={() => changeTrailing(order, choice)}
    >
      <SwitchRow title={st('bot_trailing_switch')} value={isOn} onChange={setOn} />
      {isOn && (
        <>
          <OptionRow
            title={st('bot_trailing_period')}
            options={Object.entries(periods).map(([value, seconds]) => ({
              value,
              title: intervalText(seconds),
              text: value === recommendedPeriod ? st('word_recommended') : undefined,
            }))}
            value={period}
            onChange={setPeriod}
          />
          <TradeInputV2
            label={st('bot_trailing_percent')}
            value={percent}
            onTextChanged={setPercent}
            precision={2}
            maxValue={100}
            suffix="%"
            isError={!isPositive(percent)}
          />
          <Notes notes={[{ text: st('bot_trailing_note') }]} />
        </>
      )}
    </ChangeSheet>
  );
};
export default TrailingSheet;
