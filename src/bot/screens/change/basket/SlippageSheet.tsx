/*
 * Edits one of a basket's two slippage limits at a time, for all its held coins together. The
 * outer component remembers which limit is shown and mounts a new form when that changes. The form
 * starts from the coins' current settings, offers the recommended limits or a percentage of the
 * user's own, and turns the choice into limits per coin for `changeSlippage`. The recommendation
 * can be saved only once its query has returned data or an error.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { changeSlippage, type SlippageField, slippageOfCoin } from '@/bot/change/basket/changeSlippage';
import { fractionOf, percentFieldValue } from '@/bot/create/formNumbers';
import { heldCoins } from '@/bot/read/heldCoins';
import {
  getSlippageDisplayValueBySettings,
  getSlippageSettingsByCoins,
  getSymbolSlippages,
  isWithinSlippageRange,
  recommendedSlippage,
  slippageTextOfCoins,
} from '@/bot/rebalance/slippage';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { Notes } from '@/bot/screens/components/Notes';
import { SlippageType } from '@/bot/terms';
import { Options } from '@/component/choice/Options';
import { useChoice } from '@/component/form/FormScope';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { coinName } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';

/**
 * In the same order as the titles of the tabs below, since the tab's index is converted to a field
 * and back through this list.
 */
const fields = ['slippage', 'close_slippage'] as const;

interface FormProps extends BotFormProps {
  field: SlippageField;
  onFieldChange: (field: SlippageField) => void;
}

const Form = ({ order, onDone, field, onFieldChange }: FormProps) => {
  const st = useStr();
  const coins = heldCoins(order.exchangeSROrder).map((coin) => ({
    base: coin.base,
    slippage: slippageOfCoin(coin, field),
  }));
  const currentSettings = getSlippageSettingsByCoins(coins);
  // The key contains the field, so the two limits don't share one choice. Unless the current
  // settings are manual, the form starts with the recommendation.
  const [selectedOption, setSelectedOption] = useChoice<'recommended' | 'custom'>(
    `${field}/option`,
    currentSettings?.type === SlippageType.MANUAL ? 'custom' : 'recommended',
  );
  // A percentage as text. The settings only provide its first value, so a later render with other
  // settings doesn't overwrite what the user has typed.
  const [percent, setPercent] = useState(percentFieldValue(currentSettings?.manualValue));
  const bases = coins.map(({ base }) => base);
  const { data: recommendValue, error } = useQuery(recommendedSlippage(bases, order.quote));
  const symbols = bases.map((base) => ({ base, quote: order.quote }));
  const isRecommended = selectedOption === 'recommended';
  // `AI`: each coin gets its recommended limit.
  const recommendedSettings = { type: SlippageType.AI, enable: true };
  // If the recommendation fails to load, the displayed default applies to all coins.
  const isLoadingRecommendation = !recommendValue && !error;
  // An empty or zero field isn't marked as an error, but `!Number(percent)` below still disables
  // the button. The range is checked on the fraction: "2" in the field is tested as 0.02.
  const isInvalid = !isRecommended && Number(percent) > 0 && !isWithinSlippageRange(fractionOf(percent));
  const send = () => {
    // The settings take a fraction as a number, while the field has a percentage as text: "0.5"
    // becomes 0.005.
    const manualValue = Number(fractionOf(percent));
    const customSettings = { type: SlippageType.MANUAL, enable: true, manualValue };
    // The text of the recommended option is built from the same settings, `recommendValue` and
    // `symbols`. Keep both calls in step, so that the user sees what is sent.
    const coinSlippages = getSymbolSlippages({
      settings: isRecommended ? recommendedSettings : customSettings,
      recommendValue,
      symbols,
    });
    // Changes only the limit of the visible tab. The other one needs a save of its own.
    return changeSlippage(order, coinSlippages, field);
  };
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('trading_bot_advanced_slippage_control')}
      action={st('bot_basket_button')}
      isDisabled={isRecommended ? isLoadingRecommendation : isInvalid || !Number(percent)}
      onSend={send}
    >
      <SliderTopBar
        items={[{ title: st('bot_slippage_running') }, { title: st('bot_slippage_closing') }]}
        index={fields.indexOf(field)}
        onSelected={(index) => onFieldChange(fields[index] ?? 'slippage')}
      />
      <Notes notes={[{ text: st('bot_basket_slippage_note'), isWarning: true }]} />
      <ParamsList
        data={[
          { title: st('word_coins'), value: bases.map(coinName).join(', ') },
          { title: st('bot_now'), value: slippageTextOfCoins(coins) },
        ]}
      />
      <Options
        options={[
          {
            key: 'recommended',
            title: st('rebalance_slippage_advised'),
            text: getSlippageDisplayValueBySettings({
              settings: recommendedSettings,
              recommendValue,
              symbols,
            }).display,
          },
          { key: 'custom', title: st('rebalance_slippage_own') },
        ]}
        chosen={selectedOption}
        onChoose={setSelectedOption}
      />
      {!isRecommended && (
        <TradeInputV2
          label={st('trading_bot_advanced_slippage_control')}
          value={percent}
          onTextChanged={setPercent}
          precision={4}
          suffix="%"
          isError={isInvalid}
        />
      )}
      <Notes notes={[isInvalid && { text: st('rebalance_slippage_high'), isWarning: true }]} />
    </ChangeSheet>
  );
};

/** Changes the slippage limits of a running basket bot: while it runs, and when it sells its coins at the end. */
const SlippageSheet = (props: BotFormProps) => {
  // Kept outside the form, because the form is mounted anew whenever this value changes.
  const [field, setField] = useChoice<SlippageField>('field', 'slippage');
  // `key`: each limit has a form of its own.
  return <Form key={field} {...props} field={field} onFieldChange={setField} />;
};
export default SlippageSheet;
