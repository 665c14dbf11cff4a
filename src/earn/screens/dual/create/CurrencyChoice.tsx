/*
 * Shows a product's `currency` as plain text, or as a button that opens a sheet if there are at
 * least two coins. Selecting another coin fetches the matching product and hands it to `onFound`.
 * No product is stored here, so the name changes only when the parent passes the new one back as
 * `product`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { showErrorToast, toast } from '@/component/toast/toast';
import {
  counterpartOf,
  investCoinsOf,
  useDualAutoSupportsCoins as useSupportedPairs,
} from '@/earn/dual/products/supportedCoins';
import type { DualProduct } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { queries } from '@/network/query/queries';

interface Props {
  product: DualProduct;
  /** Called with the same product for another coin. */
  onFound: (product: DualProduct) => void;
}

/**
 * The coin that a product exchanges its base coin for. If there are several, a tap selects another one and finds the product with
 * the same strike price and end.
 */
export const CurrencyChoice = ({ product, onFound }: Props) => {
  const { st, nameOf } = useDualTexts();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const [isSearching, setSearching] = useState(false);
  const { data: supportedPairs } = useSupportedPairs();
  const { currency } = product;
  const coins = investCoinsOf(supportedPairs, product);
  // Must stay below the hooks: the number of coins can change between renders, but the hooks have
  // to run in the same order each time. An empty list also ends here, and the name is still shown.
  if (coins.length < 2) return <Text style={style.name}>{nameOf(currency)}</Text>;
  const find = async (coin: string) => {
    setSearching(true);
    try {
      // Finding no counterpart isn't an error: a toast says so, and the present product stays
      // selected. Only a failed request reaches `catch`.
      const counterpart = await queries.fetch(counterpartOf(product, coin));
      if (counterpart) onFound(counterpart);
      else toast(st('dcfm_follow_order_none_product'));
    } catch (error) {
      showErrorToast(error);
    } finally {
      // Runs after success, an empty result and failure alike. Otherwise, the button would stay
      // disabled with its loading ring.
      setSearching(false);
    }
  };
  const title = st('cm_fsa_choose_invest_coin_title');
  return (
    <TouchableOpacity
      aria-label={`${nameOf(currency)}, ${title}`}
      aria-busy={isSearching}
      disabled={isSearching}
      onPress={() =>
        showChoice({
          title,
          items: coins.map((coin) => ({ id: coin, title: nameOf(coin) })),
          chosen: currency,
          // Selecting the present coin again does nothing, so it causes no request and no
          // `onFound`. The promise can be dropped because `find` handles its own errors.
          onChoose: (coin) => coin !== currency && void find(coin),
        })
      }
      style={style.choice}
    >
      <Text style={[style.name, style.chosen]}>{nameOf(currency)}</Text>
      {isSearching ? <LoadingRing size={20} color={accent} /> : <ChevronDown size={16} color={accent} />}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  choice: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingStart: 8 },
  name: { ...font.body, color: t.secondary },
  chosen: { fontWeight: '600', color: t.accent },
}));
