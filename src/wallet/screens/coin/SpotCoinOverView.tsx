import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate, navigateTo } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { botKindName } from '../../balances/botKindNames';
import { spotRowOf, useBalancesFullSectionList } from '../../balances/sections';
import { BalancesNotice } from '../../views/BalancesNotice';
import { CoinCost } from './CoinCost';
import { CoinHandleView } from './CoinHandleView';
import { SpotCoinHeaderView } from './SpotCoinHeaderView';

/** The kinds of bot that trade a single coin. */
const botKinds = ['grid_v5', 'martingale', 'aip', 'twap'];

/** The page of a new bot begins with the coin that the user came from. */
const createBot = (botType: string, { base, quote }: ExchangeSymbol) => {
  changeExchangeSymbolInfo({ base, quote });
  navigateTo('CreateBotDetails', { botType });
};

const mostPairs = 8;
/** The pairs in which a coin is traded, or those that are paid with it where there are none. */
const pairsOf = (coin: string, all: readonly ExchangeSymbol[]): ExchangeSymbol[] => {
  const traded = all.filter((symbol) => symbol.base === coin || SymbolUtils.getCurrencyBase(symbol) === coin);
  const paidWith = () => all.filter(({ quote, isSpot = true }) => isSpot && quote === coin);
  return (traded.length ? traded : paidWith()).slice(0, mostPairs);
};

const Coin = ({ coin }: { coin: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  const { allSymbols } = useSymbolDataV2();
  const row = spotRowOf(detail, coin);
  const pairs = pairsOf(coin, allSymbols);
  const spotPair = pairs.find(({ isSpot = true }) => isSpot);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <BalancesNotice isKnown={Boolean(detail)} style={style.notice} />
      <SpotCoinHeaderView coin={coin} row={row} isKnown={Boolean(detail)} price={detail?.prices[coin]} />
      {row && <CoinCost coin={coin} row={row} price={detail?.prices[coin]?.price_in_usd} />}
      <CoinHandleView coin={coin} />
      {pairs.length > 0 && (
        <>
          <Text role="heading" style={style.title}>
            {st('coin_holding_pairs', { coin: name })}
          </Text>
          <View style={style.chips}>
            {pairs.map((symbol) => (
              <TouchableOpacity
                key={symbol.symbol}
                hitSlop={4}
                onPress={() => navigate('CoinMarket', { symbol })}
                style={style.chip}
              >
                <SymbolName symbol={symbol} />
              </TouchableOpacity>
            ))}
          </View>
        </>
      )}
      {spotPair && (
        <>
          <Text role="heading" style={style.title}>
            {st('coin_holding_bots', { coin: name })}
          </Text>
          <View style={style.chips}>
            {botKinds.map((kind) => (
              <TouchableOpacity key={kind} onPress={() => createBot(kind, spotPair)} style={style.bot}>
                <Text style={style.botName}>{st(botKindName(kind))}</Text>
                <Text style={style.botText}>{st('coin_holding_bot_text')}</Text>
              </TouchableOpacity>
            ))}
          </View>
        </>
      )}
    </ScrollView>
  );
};

/** One coin of the spot account: how much there is of it, and what can be done with it. */
export default function SpotCoinOverView() {
  const { coin = 'BTC' } = useParams('SpotCoinOverView') ?? {};
  return (
    <SignedInPage title={SymbolDataProvider.getCoinDisplay(coin)}>
      <Coin coin={coin} />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  notice: { marginHorizontal: 16, marginTop: 8 },
  title: {
    marginTop: 32,
    marginBottom: 12,
    paddingHorizontal: 16,
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    color: t.accent,
  },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16 },
  chip: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 8,
    backgroundColor: t.fill,
  },
  bot: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 64,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: t.divider,
  },
  botName: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  botText: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
