import Search from 'lucide-react-native/icons/search';
import { useState } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { DualPair } from '@/earn/dual/productGroups';
import { pairsOf } from '@/earn/dual/products/pairProducts';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { dualShowProducts } from '@/earn/dual/products/showGroups';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';
import { pairName } from './pairName';
import { PairProducts } from './PairProducts';
import { ProductsMissing } from './ProductsMissing';

/** In "BTC USDXO USDT", BTC can be exchanged for USDT, depending on its index price in US dollars ("USDXO"). */
const keyOf = ({ base, quote, currency }: DualPair) => `${base} ${quote} ${currency}`;

const Pairs = () => {
  const params = useParams('DualCoinFMProductList');
  const list = useQuery(dualShowProducts());
  const [selectedKey, selectKey] = useState<string>();
  const pairs = pairsOf(list.data ?? []);
  // `getAppropriateQuote` returns USDT for "USDXO", so that links with either of them match.
  const isRequested = ({ base, quote }: DualPair) =>
    base === params?.base &&
    (!params.quote || getAppropriateQuote(quote) === getAppropriateQuote(params.quote));
  const pair =
    pairs.find((candidate) => keyOf(candidate) === selectedKey) ?? pairs.find(isRequested) ?? pairs[0];
  if (!pair)
    return list.data || list.error ? <ProductsMissing list={list} /> : <SkeletonRows hasIcons={false} />;
  return (
    <>
      <ChoicePills
        choices={pairs.map((candidate) => ({ key: keyOf(candidate), title: pairName(candidate) }))}
        chosen={keyOf(pair)}
        onChoose={selectKey}
      />
      <PairProducts key={keyOf(pair)} pair={pair} />
    </>
  );
};

/**
 * All dual investments on offer, one pair at a time. They earn interest for a fixed term. The price at its end decides whether they
 * are paid out in the invested coin or in the other coin of the pair.
 */
export default function DualCoinFMProductList() {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <SignedInPage
      title={st('dual_list_all')}
      right={
        <TouchableOpacity
          aria-label={st('dual_search')}
          onPress={() => navigate('DualCoinProductSearch')}
          style={style.search}
        >
          <Search size={20} color={accent} />
        </TouchableOpacity>
      }
    >
      <Pairs />
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  search: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
