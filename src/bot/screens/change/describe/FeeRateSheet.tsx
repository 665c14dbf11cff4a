/*
 * Keeps one percent text that both the pills and the free field edit, and hands it to `setFeeRate`
 * unconverted. The stored rate is a fraction, so it is multiplied by 100 before it is displayed or
 * compared.
 */
import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { feeRateOf, setFeeRate } from '@/bot/change/describe/feeRate';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Common fee rates in percent. */
const commonRates = ['0.25', '0.2', '0.15', '0.1', '0.075', '0.05', '0.025', '0.02', '0.01'];

/** Sets the fee rate with which profits are calculated, for bots on exchanges that don't report their fees. */
export default function FeeRateSheet({ order, onDone }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  // A rate of 0.001 becomes '0.1', spelled like the keys of `commonRates`, so that it can match a
  // pill. Plain number arithmetic could leave a longer text. A missing rate becomes '0', which the
  // field starts with as an empty text.
  const currentPercent = new SafeDecimal(feeRateOf(order) ?? 0).times(100).toFixed();
  const [percent, setPercent] = useState(currentPercent === '0' ? '' : currentPercent);
  // Compares numbers rather than texts: '0.10' is the same as '0.1'. The empty text is tested
  // first, so it is never parsed as a decimal.
  const isSame = percent === '' || new SafeDecimal(percent).equals(currentPercent);
  return (
    <ChangeSheet
      order={order}
      onDone={onDone}
      title={st('trade_exchange_fee')}
      action={st('word_save')}
      isDisabled={isSame}
      onSend={() => setFeeRate(order, percent)}
    >
      <ChoicePills
        choices={commonRates.map((key) => ({
          key,
          title: num(Number(key) / 100, { style: 'percent', precision: 3 }),
        }))}
        chosen={percent}
        onChoose={setPercent}
        style={{ marginHorizontal: -16 }}
      />
      <TradeInputV2
        label={st('grid_fee_rate_other')}
        value={percent}
        onTextChanged={setPercent}
        precision={4}
        maxValue={10}
        suffix="%"
      />
    </ChangeSheet>
  );
}
