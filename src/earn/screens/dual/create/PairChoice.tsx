/*
 * Shows the pair of the new bot with its price, and lets the user switch to another supported
 * pair. The supported pairs are reduced to one entry per pair with a single currency, which feed
 * the choice sheet. The sheet only returns an id, so `idOf` is used both to build the items and to
 * find the tapped pair again. The parent keeps the selected pair and is told only about real
 * changes.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useDualAutoSupportsCoins as useSupportedPairs } from '@/earn/dual/products/supportedCoins';
import type { DualProductRecord } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/** Prices are in `quote`, such as US dollars. `currency` is the quote coin that is invested or paid out, such as USDT. */
export type Pair = Pick<DualProductRecord, 'base' | 'quote' | 'currency'>;

/**
 * Leaves out the currency: two pairs that differ only in it have the same id, such as BTC/USD for
 * both USDT and USDC.
 */
export const idOf = ({ base, quote }: Pick<Pair, 'base' | 'quote'>) => `${base}/${quote}`;

interface Props {
  pair: Pair;
  /** Current price of the base coin. */
  price?: string;
  onChoose: (pair: Pair) => void;
}

/** The selected pair and its price. A tap shows the other pairs. */
export const PairChoice = ({ pair, price, onChoose }: Props) => {
  const { st, priceText, nameOf } = useDualTexts();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The list is empty until the data arrives, which keeps the button disabled and hides its arrow.
  const { data: pairs = [] } = useSupportedPairs();
  // Each pair is listed once, with the first of its currencies.
  const availablePairs = pairs.flatMap(({ base, quote, currencies }) => {
    // A pair without currencies gives undefined here and is dropped by the empty array.
    const [currency] = currencies;
    return currency === undefined ? [] : [{ base, quote, currency }];
  });
  const openPairChoice = () =>
    showChoice({
      title: st('dual_choose_coin'),
      items: availablePairs.map((availablePair) => ({
        id: idOf(availablePair),
        title: `${nameOf(availablePair.base)}/${nameOf(availablePair.currency)}`,
      })),
      chosen: idOf(pair),
      onChoose: (id) => {
        const newPair = availablePairs.find((availablePair) => idOf(availablePair) === id);
        // Tapping the current pair does nothing. Otherwise it could replace the pair's currency
        // with the first one in the list, as the ids don't tell them apart.
        if (newPair && id !== idOf(pair)) onChoose(newPair);
      },
    });
  return (
    <TouchableOpacity disabled={availablePairs.length < 2} onPress={openPairChoice} style={style.row}>
      <IconCoinMarket target={pair.base} size={32} />
      <Text style={style.name}>
        {nameOf(pair.base)}
        <Text style={style.currency}> / {nameOf(pair.currency)}</Text>
      </Text>
      {availablePairs.length > 1 && <ChevronDown size={20} color={secondary} />}
      <View style={style.rest} />
      <Text style={style.price}>{priceText(price)}</Text>
    </TouchableOpacity>
  );
};

/**
 * `rest` is an empty view that fills the free width and so pushes the price to the right edge.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { ...font.title, fontWeight: '600', color: t.accent },
  currency: { fontSize: 12, fontWeight: '400', color: t.secondary },
  rest: { flex: 1 },
  price: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
}));
