import { type ComponentProps, useRef } from 'react';
import { type TextInput, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { startImmediately } from '@/bot/martingale/signals';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { useStopLossRequest } from '@/bot/screens/create/components/stopLossRequest';
import { SignalRow } from '@/bot/screens/create/martingale/SignalRow';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturesDraft } from './futuresDraft';
import { TradeRange } from './TradeRange';

/** Gets the focus when the user chooses to set a stop-loss in the confirmation of the bot, which leads back to this form. */
const StopLossInput = (props: ComponentProps<typeof TradeInputV2>) => {
  const field = useRef<TextInput>(null);
  useStopLossRequest(() => field.current?.focus());
  return <TradeInputV2 ref={field} {...props} />;
};

interface Props {
  draft: FuturesDraft;
  change: (part: Partial<FuturesDraft>) => void;
  symbol: ExchangeSymbol;
}

/**
 * Optional settings of a futures martingale. If the user has selected the suggested settings (`isProposed`), only the extra margin
 * can be changed.
 */
export const FuturesMartingaleAdvanced = ({ draft, change, symbol }: Props) => {
  const st = useStr();
  const num = useNum();
  const precision = investmentDecimals(symbol);
  // `condition` is the trigger price, `stopScaling…` the price range in which the bot opens rounds. Both stops are percentages
  // of the investment.
  const { condition, stopScalingPrice, stopScalingPriceBottom, signal, profitStop, lossStop } = draft;
  const hasCustomSettings =
    [condition, stopScalingPrice, stopScalingPriceBottom, profitStop, lossStop].some(Boolean) ||
    signal.signal_type !== startImmediately.signal_type;
  /** Formats a percentage of the investment as an amount. Undefined with extra margin, which can be part of the investment. */
  const amountOf = (percent: string) => {
    if (!isPositive(percent) || !isPositive(draft.invest) || isPositive(draft.extraMargin)) return undefined;
    const amount = new SafeDecimal(draft.invest).times(percent).div(100);
    return num(amount, { precision, coin: symbol.quoteDisplay });
  };
  return (
    <AdvancedSettings isSet={isPositive(draft.extraMargin) || (!draft.isProposed && hasCustomSettings)}>
      <TradeInputV2
        label={st('grid_futures_dynamic_margin')}
        value={draft.extraMargin}
        onTextChanged={(extraMargin) => change({ extraMargin })}
        precision={precision}
        suffix={symbol.quoteDisplay}
      />
      {!draft.isProposed && (
        <>
          <PriceInput
            symbol={symbol}
            label={st('trade_conditional')}
            value={condition}
            onTextChanged={(text) => change({ condition: text })}
          />
          <PercentField
            label={st('martingale_whole_profit')}
            value={profitStop}
            onTextChanged={(text) => change({ profitStop: text })}
            estimate={amountOf(profitStop)}
          />
          <StopLossInput
            label={st('martingale_whole_loss')}
            value={lossStop}
            onTextChanged={(text) => change({ lossStop: text })}
            precision={2}
            maxValue={100}
            suffix="%"
            estimate={amountOf(lossStop)}
          />
          <View>
            <TradeRange value={draft} onChange={change} symbol={symbol} trend={draft.trend} />
            <SignalRow value={signal} onChange={(selection) => change({ signal: selection })} canBeManual />
          </View>
        </>
      )}
    </AdvancedSettings>
  );
};
