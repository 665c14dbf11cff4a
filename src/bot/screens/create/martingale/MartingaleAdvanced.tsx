import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { type MarketSignal, startImmediately } from '@/bot/martingale/signals';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import type { MartingaleDraft } from './martingaleDraft';
import { maxCoins } from './MTGMultiChangeCoinsView';
import { SignalRow } from './SignalRow';
import { StopLossRow } from './StopLossRow';

interface Props {
  draft: MartingaleDraft;
  change: (part: Partial<MartingaleDraft>) => void;
  symbol: ExchangeSymbol;
  /** The bot trades several coins. */
  isMulti: boolean;
  /** Orders wait for a reversal of the price. */
  isSmart: boolean;
  signals: readonly MarketSignal[];
}

/**
 * Optional settings of a new martingale: start conditions, price range and stop-loss. This bot buys a coin, and buys more each time
 * its price falls ("safety orders"). Once the price has risen enough, it sells everything, and starts the next round.
 */
export const MartingaleAdvanced = ({ draft, change, symbol, isMulti, isSmart, signals }: Props) => {
  const st = useStr();
  // `condition` is the start price. The bot buys below `stopScalingPrice` and above `stopScalingPriceBottom`. Of the stops in
  // percent, `stopLoss` refers to the whole investment, and `unrealizedStopLoss` to the current round.
  const { condition, stopScalingPrice, stopScalingPriceBottom, stopLoss, unrealizedStopLoss } = draft;
  const { maxActiveCoins, maxActiveSafetyOrders, signal } = draft;
  const isSignalSet = !isSmart && signal.signal_type !== startImmediately.signal_type;
  // Texts of the fields below. While one is filled in, the section can't be collapsed.
  const settings = isMulti
    ? [maxActiveCoins, maxActiveSafetyOrders]
    : [condition, stopScalingPrice, stopScalingPriceBottom, stopLoss, unrealizedStopLoss];
  return (
    <AdvancedSettings isSet={isSignalSet || settings.some(Boolean)}>
      {isMulti ? (
        <>
          <TradeInputV2
            label={st('martingale_most_coins')}
            value={maxActiveCoins}
            onTextChanged={(text) => change({ maxActiveCoins: text })}
            precision={0}
            maxValue={maxCoins}
          />
          <TradeInputV2
            label={st('martingale_most_orders')}
            value={maxActiveSafetyOrders}
            onTextChanged={(text) => change({ maxActiveSafetyOrders: text })}
            precision={0}
            // Rounds have at most 30 safety orders.
            maxValue={30}
          />
        </>
      ) : (
        <>
          <PriceInput
            symbol={symbol}
            label={st('trade_conditional')}
            value={condition}
            onTextChanged={(text) => change({ condition: text })}
          />
          <PriceInput
            symbol={symbol}
            label={st('martingale_buy_below')}
            value={stopScalingPrice}
            onTextChanged={(text) => change({ stopScalingPrice: text })}
          />
          <PriceInput
            symbol={symbol}
            label={st('martingale_buy_above')}
            value={stopScalingPriceBottom}
            onTextChanged={(text) => change({ stopScalingPriceBottom: text })}
          />
        </>
      )}
      <View>
        {!isSmart && (
          <SignalRow
            value={signal}
            onChange={(newSignal) => change({ signal: newSignal })}
            listed={signals}
          />
        )}
        {!isMulti && <StopLossRow symbol={symbol} invest={draft.invest} value={draft} onChange={change} />}
      </View>
    </AdvancedSettings>
  );
};
