import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageHeader } from '@/component/page/PageHeader';
import { useIsMarketLoaded, useSymbolAll } from '@/market/catalogue/useSymbols';
import { usePairInAddress } from '@/market/views/pair/usePairInAddress';
import { CombinedMarket } from './CombinedMarket';
import { CombineKlineShow } from './CombineKlineShow';

/** Page with the price of one coin in another. The pair doesn't have to be traded. */
export default function CombinedMarketPage() {
  const st = useStr();
  const style = useStyle(styles);
  const navigation = useNavigation();
  // Other pages pass `symbol`. After a reload, only `pair` is left, which is part of the address.
  const { symbol, from, pair = '' } = useParams('CombinedMarket') ?? {};
  const [first = '', second = ''] = pair.split('/');
  const { base, quote } = symbol ?? { base: first, quote: second };
  const { symbolMap } = useSymbolAll();
  const isSpotLoaded = useIsMarketLoaded(base);
  // The address can contain any text. The price is calculated from the USDT pairs of both coins, so coins without one are treated
  // as unknown. This includes USDT itself, which users can't select either.
  const isUnknown = [base, quote].some((coin) => !coin || (isSpotLoaded && !symbolMap.has(`${coin}/USDT`)));

  // If the pair is traded, and its price is in USDT or can't be calculated, its own page replaces this one. USDT only counts as
  // unknown once the markets have loaded, so it is checked separately.
  const pairName = `${base}/${quote}`;
  const isReplaced = (quote === 'USDT' || isUnknown) && symbolMap.has(pairName);
  const tradedPair = isReplaced ? pairName : undefined;
  useEffect(() => {
    if (tradedPair) navigation.dispatch(StackActions.replace('CoinMarket', { pair: tradedPair }));
  }, [navigation, tradedPair]);

  const reportOpening = useEffectEvent(() => DataReportTool.report('combined_market_open', { from }));
  useEffect(() => reportOpening(), []);
  const key = symbol ? pairName : pair;
  usePairInAddress(key, pair);

  if (tradedPair) return <View style={style.page} />;
  return (
    <View style={style.page}>
      <PageHeader title={isUnknown ? '' : key} />
      {isUnknown ? (
        <EmptyComponent
          drawing="candles"
          text={st('coin_market_unknown')}
          buttonText={st('tools_create')}
          // Lets the user select two coins. The second argument is required, but its content isn't used.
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
