import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageHeader } from '@/component/page/PageHeader';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { usePairInAddress } from '@/market/views/pair/usePairInAddress';
import { DataReportTool } from '@/network/report/DataReportTool';
import { CombinedMarket } from './CombinedMarket';
import { CombineKlineShow } from './CombineKlineShow';

/** What one coin is worth in another, whether or not the two are traded against each other. */
export default function CombinedMarketPage() {
  const st = useStr();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { symbol, from, pair = '' } = useParams('CombinedMarket') ?? {};
  const [first = '', second = ''] = pair.split('/');
  const { base, quote } = symbol ?? { base: first, quote: second };
  const { allSymbols, symbolMap } = useSymbolAll();
  // An address can name any coins.
  const isUnknown = [base, quote].some(
    (coin) => !coin || (allSymbols.length > 0 && !symbolMap.has(`${coin}/USDT`)),
  );

  // Counted in dollars, a coin has a page of its own.
  const own = quote === 'USDT' && symbolMap.has(`${base}/USDT`) ? `${base}/USDT` : undefined;
  useEffect(() => {
    if (own) navigation.dispatch(StackActions.replace('CoinMarket', { pair: own }));
  }, [navigation, own]);

  const reportOpening = useEffectEvent(() => DataReportTool.report('combined_market_open', { from }));
  useEffect(() => reportOpening(), []);
  const key = symbol ? `${base}/${quote}` : pair;
  usePairInAddress(key, pair);

  if (own) return <View style={style.page} />;
  return (
    <View style={style.page}>
      <PageHeader title={isUnknown ? '' : key} />
      {isUnknown ? (
        <EmptyComponent
          drawing="candles"
          text={st('coin_market_unknown')}
          buttonText={st('tools_create')}
          onPress={() => CombineKlineShow({ navigate }, {}).subscribe()}
          style={style.empty}
        />
      ) : (
        <CombinedMarket key={key} base={base} quote={quote} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  empty: { paddingTop: 72, paddingHorizontal: 32 },
}));
