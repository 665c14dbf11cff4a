/*
 * Lists what can be done with one coin: buy or sell it, create a bot, open dual investment, or
 * open one of its pairs. The balance name is first converted to the name used in pairs, and that
 * name selects up to eight catalogue entries. The first spot entry among them serves the buy and
 * sell buttons and the bot buttons, while the dual section depends on a separate query. Each press
 * handler calls `onLeave` before it changes the selected pair or navigates.
 */
import { Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { holdingName } from '@/bot/kinds/holdingNames';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { dualShowProducts } from '@/earn/dual/products/showGroups';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { openPair } from '@/market/views/pair/openPair';
import { SymbolName } from '@/market/views/pair/SymbolName';
import { useQuery } from '@/network/query/useQuery';
import { changeSpotPageSymbol } from '@/order/tradePage';
import { leverageConvert } from '@/wallet/balances/displayRows';

/** Types of bots that trade a single coin. */
const botKinds = ['grid_v5', 'martingale', 'aip', 'twap'];

/**
 * Caps the pair chips. The cut keeps the order of the catalogue, so the first eight matches stay.
 */
const maxPairs = 8;
/** Pairs with the coin as base, or as quote if there are none. */
const pairsOf = (coin: string, allPairs: readonly ExchangeSymbol[]): ExchangeSymbol[] => {
  // `getCurrencyBase` returns the traded coin: BTC for its perpetuals.
  const basePairs = allPairs.filter(
    (symbol) => symbol.base === coin || SymbolUtils.getCurrencyBase(symbol) === coin,
  );
  // A function, so the second pass over the catalogue runs only if no base pair was found. An
  // entry without `isSpot` counts as spot, and perpetuals quoted in the coin are excluded.
  const quotePairs = () => allPairs.filter(({ quote, isSpot = true }) => isSpot && quote === coin);
  // The two lists are never mixed: one base pair is enough to hide all pairs that have the coin
  // only as quote. A coin that matches neither way gets an empty list.
  return (basePairs.length ? basePairs : quotePairs()).slice(0, maxPairs);
};

interface Props {
  coin: string;
  /** Called before another page opens. */
  onLeave?: () => void;
}

/** Pairs, bots and earn products for a coin. */
export const CoinTrade = ({ coin: balanceCoin, onLeave }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { allSymbols } = useSymbolDataV2();
  // Leveraged tokens have another name in pairs than in balances: BTC3P for BTC3L.
  const coin = leverageConvert(balanceCoin);
  // If USDT is the base of no pair, this holds spot pairs such as BTC/USDT. `spotPair.base` is
  // then BTC and not USDT, so the bot buttons appear without the buy and sell buttons.
  const pairs = pairsOf(coin, allSymbols);
  // Pair for new bots. If the coin is only its quote, no buttons to buy or sell the coin are shown.
  const spotPair = pairs.find(({ isSpot = true }) => isSpot);
  // For headings only. Comparisons and route parameters keep using `coin`, as the display name can
  // differ from it.
  const name = SymbolDataProvider.getCoinDisplay(coin);
  // `enabled` comes after the spread so that it takes precedence over a value from
  // `dualShowProducts()`. The login hook runs on every render, even though it is written inside
  // the argument.
  const { data: dual } = useQuery({ ...dualShowProducts(), enabled: useIsLogin() });
  // Stays `undefined` without data, as when logged out or still loading, which hides the earn
  // section instead of showing a placeholder.
  const hasDual = dual?.some(({ base }) => base === coin);
  const leaveFor = (symbol: ExchangeSymbol) => {
    onLeave?.();
    openPair(symbol);
  };
  // Called only with a spot pair whose base is the coin, so BUY buys the coin itself and SELL
  // sells it. With a quote pair the sides would mean the opposite for the coin.
  const trade = (symbol: ExchangeSymbol, side: 'BUY' | 'SELL') => {
    onLeave?.();
    changeSpotPageSymbol(symbol, side);
  };
  /** Selects the pair first, as the form of a new bot starts with it. */
  const createBot = (botType: string, { base, quote }: ExchangeSymbol) => {
    onLeave?.();
    changeExchangeSymbolInfo({ base, quote });
    navigate('CreateBotDetails', { botType });
  };
  const openDual = () => {
    onLeave?.();
    // Passes the converted name, the same one that `hasDual` was matched against, so the list
    // opens for a base that has products.
    navigate('DualCoinFMProductList', { base: coin });
  };
  // Each section has its own condition. Without pairs there is no `spotPair` either, so only the
  // dual section can remain, and without that nothing is rendered.
  return (
    <>
      {spotPair && spotPair.base === coin && (
        <View style={style.sides}>
          {(['BUY', 'SELL'] as const).map((side) => (
            <VButton
              key={side}
              text={st(side === 'BUY' ? 'coin_holding_buy' : 'coin_holding_sell')}
              onPress={() => trade(spotPair, side)}
              style={style.side}
            />
          ))}
        </View>
      )}
      {spotPair && (
        <>
          <Text role="heading" style={style.title}>
            {st('coin_with_bots', { coin: name })}
          </Text>
          <View style={style.chips}>
            {botKinds.map((kind) => (
              <TouchableOpacity key={kind} onPress={() => createBot(kind, spotPair)} style={style.bot}>
                <Text style={style.botName}>{st(holdingName(kind))}</Text>
              </TouchableOpacity>
            ))}
          </View>
        </>
      )}
      {hasDual && (
        <>
          <Text role="heading" style={style.title}>
            {st('coin_holding_earn', { coin: name })}
          </Text>
          <View style={style.chips}>
            <TouchableOpacity onPress={openDual} style={style.bot}>
              <Text style={style.botName}>{st('bot_kind_dual')}</Text>
              <Text style={style.botText}>{st('coin_holding_dual_text')}</Text>
            </TouchableOpacity>
          </View>
        </>
      )}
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
                onPress={() => leaveFor(symbol)}
                style={style.chip}
              >
                <SymbolName symbol={symbol} />
              </TouchableOpacity>
            ))}
          </View>
        </>
      )}
    </>
  );
};

/**
 * Two `bot` tiles with a basis of 45% fit in a row, and a third wraps because 135% exceeds the
 * width. `flexGrow` then fills the row, so the single dual tile takes the full width.
 */
const styles = createStyles((t) => ({
  title: {
    marginTop: 32,
    marginBottom: 12,
    paddingHorizontal: 16,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  sides: { flexDirection: 'row', gap: 12, marginTop: 16, paddingHorizontal: 16 },
  side: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16 },
  chip: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  bot: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 44,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
  },
  botName: { ...font.body, fontWeight: '600', color: t.accent },
  botText: { ...font.label, color: t.secondary },
}));
