import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/view/PageHeader';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { WaitForMarkets } from '../../views/waiting/WaitForMarkets';
import { UnlistedPairPage } from './countdown/UnlistedPairPage';

/**
 * The page of a pair that is not known: the first list of a run may have to come, or the pair itself. Its name came with a
 * link: as long as the exchange doesn't know it, nobody reads it here.
 */
export const PairOnItsWay = ({ pair }: { pair: string }) => {
  const style = useStyle(styles);
  const { allSymbols } = useSymbolAll();
  if (!pair || allSymbols.length) return <UnlistedPairPage pair={pair} />;
  return (
    <View style={style.page}>
      <PageHeader title="" />
      <WaitForMarkets />
    </View>
  );
};

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
