/*
 * Edits the purchase interval and price limit of one coin without any state of its own. The values
 * come from `settings`, and each input reports only the field it changed, so the parent must merge
 * that part into the settings of the coin instead of replacing them.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { purchaseIntervals } from '@/bot/orders/intervals';
import type { CoinSettings } from '@/bot/orders/recurringPurchase';
import { IntervalRow } from '@/bot/screens/create/components/IntervalRow';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PriceInput } from '@/market/views/pair/pairInputs';

interface Props {
  pairKey: string;
  settings: CoinSettings;
  onChange: (part: CoinSettings) => void;
}

/** Interval and price limit of one of several coins. */
export const CoinPlan = ({ pairKey, settings: { interval = '', priceLimit = '' }, onChange }: Props) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(pairKey);
  // The same two inputs repeat for each coin, so the label starts with the coin, as in "BTC · …".
  const withCoin = (title: string) => `${symbol.baseDisplay} · ${title}`;
  return (
    <View style={{ gap: 8 }}>
      <IntervalRow
        title={withCoin(st('recurring_every'))}
        intervals={purchaseIntervals}
        value={interval}
        onChange={(newInterval) => onChange({ interval: newInterval })}
      />
      <PriceInput
        symbol={symbol}
        label={withCoin(st('recurring_price_limit'))}
        value={priceLimit}
        onTextChanged={(text) => onChange({ priceLimit: text })}
      />
    </View>
  );
};
