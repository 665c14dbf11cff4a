import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { lazyView } from '@/component/loading/lazyView';
import { LinkRow } from '@/component/row/LinkRow';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import type { FuturesIndex } from '@/market/quotation/FIndexWebSocket';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { displayedFundingRate, useFundingRate } from '@/market/views/orderBook/useFundingRate';
import { CoinDetailRow } from '@/market/views/pair/CoinDetailRow';

const { View: RateHistory } = lazyView(
  async () => {
    const [history] = await Promise.all([import('@/earn/screens/arbitrage/RateHistory'), loadTexts('earn')]);
    return history.RateHistory;
  },
  { name: 'fundingRates' },
);

const { View: FundingAverages } = lazyView(
  async () => {
    const [averages] = await Promise.all([
      import('@/bot/screens/create/arbitrage/FundingAverages'),
      loadTexts('bot'),
    ]);
    return averages.FundingAverages;
  },
  { name: 'fundingAverages' },
);

/** Past funding rates: a chart for pairs in USDT, and only averages for others, as `RateHistory` always loads the pair in USDT. */
const FundingRateChart = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { base, quote } = symbol;
  const coin = base.replace(/\.PERP$/, '');
  if (quote === 'USDT') return <RateHistory key={coin} coins={[coin]} initialCoin={coin} />;
  const isCoinMargined = SymbolUtils.isFuturesCMSymbol(symbol);
  // The app writes coin-margined pairs in reverse, such as "USDT.PERP/BTC". The averages list this one as "BTC.CMSWAP" in "USD".
  const swap = isCoinMargined ? { base: `${quote}.CMSWAP`, quote: 'USD' } : { base, quote };
  // `isForBoth`: for longs and shorts, so without the colors and plus signs of a profit.
  return <FundingAverages isForBoth swap={swap} isCoinMargined={isCoinMargined} />;
};

const payerTextOf = (rate: number) => {
  if (Number.isNaN(rate)) return undefined;
  if (!rate) return 'funding_nobody_pays';
  return rate > 0 ? 'funding_longs_pay' : 'funding_shorts_pay';
};

/** Explanation of funding. Headings are marked with `<style>` in the text. */
const Detail = () => {
  const style = useStyle(styles);
  const parts = useStr()('market_funding_fee_info').split(/<\/?style>/);
  return (
    <View style={style.info}>
      {parts.map(
        (part, i) =>
          part.trim() !== '' && (
            <Text key={part} role={i % 2 ? 'heading' : undefined} style={i % 2 ? style.heading : style.text}>
              {part.trim()}
            </Text>
          ),
      )}
    </View>
  );
};

interface Props {
  symbol: ExchangeSymbol;
  /** Shown until newer data arrives. */
  initFutures?: FuturesIndex;
  /** "page": shows the history and an explanation. Otherwise shows a link to that page. */
  mode?: 'page';
}

/** Next funding rate of a perpetual, the time until then, and whether longs or shorts pay. */
export const FundingRateView = ({ symbol, initFutures, mode }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { base, quote } = symbol;
  const index = useFuturesIndex({ base, quote, isActive: usePageActive() }) ?? initFutures;
  const { rate, timeLeft } = useFundingRate(symbol, index);
  const payer = index && payerTextOf(displayedFundingRate(symbol, index));
  return (
    <View>
      <CoinDetailRow title={st('funding_next_rate')}>{rate}</CoinDetailRow>
      <CoinDetailRow title={st('funding_next_time')}>{timeLeft}</CoinDetailRow>
      <CoinDetailRow title={st('funding_who_pays')}>{payer ? st(payer) : '--'}</CoinDetailRow>
      {mode === 'page' ? (
        <>
          <View style={style.history}>
            <FundingRateChart symbol={symbol} />
          </View>
          <Detail />
        </>
      ) : (
        <LinkRow
          text={st('funding_about')}
          onPress={() => navigate('FundingRatePage', { symbol, pair: symbol.symbol, initFutures: index })}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  history: { paddingTop: 16 },
  info: { gap: 4, paddingTop: 16 },
  heading: { paddingTop: 12, ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.accent },
}));
