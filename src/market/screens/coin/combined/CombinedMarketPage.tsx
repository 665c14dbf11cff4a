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
  const { symbol, from, pair: pairInAddress = '' } = useParams('CombinedMarket') ?? {};
  const [first = '', second = ''] = pairInAddress.split('/');
  const { base, quote } = symbol ?? { base: first, quote: second };
  const { symbolMap } = useSymbolAll();
  const isSpotLoaded = useIsMarketLoaded(base);
  // The price is calculated from the USDT pairs of both coins. While the pairs are loading, assume that these two exist.
  const hasUsdtPair = (coin: string) => !isSpotLoaded || symbolMap.has(`${coin}/USDT`);
  // The address can contain any text, or lack a coin.
  const canCalculatePrice = [base, quote].every((coin) => coin && hasUsdtPair(coin));

  // The user asked for a calculated price, so a traded pair such as ETH/BTC stays here, too. It only opens on its own page if there
  // is nothing to calculate: the price is in USDT, or a coin has no USDT pair.
  const pairName = `${base}/${quote}`;
  const isPriceCalculated = quote !== 'USDT' && canCalculatePrice;
  const tradedPair = !isPriceCalculated && symbolMap.has(pairName) ? pairName : undefined;
  useEffect(() => {
    if (tradedPair) navigation.dispatch(StackActions.replace('CoinMarket', { pair: tradedPair }));
  }, [navigation, tradedPair]);

  const reportOpening = useEffectEvent(() => DataReportTool.report('combined_market_open', { from }));
  useEffect(() => reportOpening(), []);
  const shownPair = symbol ? pairName : pairInAddress;
  usePairInAddress(shownPair, pairInAddress);

  if (tradedPair) return <View style={style.page} />;
  return (
    <View style={style.page}>
      <PageHeader title={canCalculatePrice ? shownPair : ''} />
      {canCalculatePrice ? (
        <CombinedMarket key={shownPair} base={base} quote={quote} />
      ) : (
        <EmptyComponent
          drawing="candles"
          text={st('coin_market_unknown')}
          buttonText={st('tools_create')}
          // Lets the user select two coins. The second argument is required, but its content isn't used.
          onPress={() => CombineKlineShow({ navigate }, {}).subscribe()}
          style={style.empty}
        />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  empty: { paddingTop: 72, paddingHorizontal: 32 },
}));
