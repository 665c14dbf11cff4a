/*
 * Shows the spot balances as one card per coin, with values in USDT. `SpotAssets` loads the rows,
 * looks up the average costs of all their coins together, and hands each card its row and cost.
 * The card adds the current price of the coin's USDT pair, and derives the value, the profit and
 * the shared poster from these. A price, cost or profit that is unknown appears as "--" rather
 * than as zero.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { ShareButton } from '@/component/button/ShareButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';
import { FigureGrid } from '@/component/row/FigureGrid';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { gainFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';
import type { CoinDisplayRow } from '@/wallet/balances/displayRows';
import { coinPoster } from '@/wallet/share/coinPoster';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { useCoinsOverViewDataMap } from '@/wallet/worth/costPrices';
import { useSpotProfitInfo } from '@/wallet/worth/spotProfit';
import { useSpotAssets } from './useSpotAssets';

/**
 * The unit of the prices, values and profits on a card. It has to match the unit of the average
 * costs, or the profit would mix two currencies.
 */
const quote = 'USDT';

/**
 * The explanation and its texts are loaded at the first tap, side by side. Both have to be there
 * before the call, as it shows texts from `wallet`.
 */
const explainAverage = async (coin: string) => {
  const [{ explainAveragePrice }] = await Promise.all([
    import('@/wallet/screens/coin/CoinCost'),
    loadTexts('wallet'),
  ]);
  explainAveragePrice(coin);
};

/** A coin's balance and average cost. Opens the page of the coin. */
export const SpotAssetCard = ({ row, costPrice }: { row: CoinDisplayRow; costPrice?: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { balanceText, hide } = useAmountFormatters();
  const { coin, originCoin, totalAmount, free } = row;
  // `originCoin`: the name in pairs, which differs for leveraged tokens. BTC3L in balances is BTC3P there.
  const pair = useSymbolWithDefault(`${originCoin}/${quote}`);
  // The average cost is in USDT, so the price must be, too: 1 USDT isn't always worth 1 dollar.
  const pairPrice = useDisplayedTicker(pair)?.latest;
  // USDT has no pair with itself, so its price is fixed at 1. For other coins, `||` also turns a
  // price of 0 into `undefined`, so that a missing price doesn't make the balance look worthless.
  const latest = coin === quote ? 1 : pairPrice || undefined;
  // Uses the whole balance, not just the available part: 0.5 coins at a price of 60,000 give
  // 30,000, even if 0.2 of them are locked in orders.
  const value = latest === undefined ? undefined : new SafeDecimal(totalAmount).times(latest);
  const { profitDecimal, ratio, color } = useSpotProfitInfo({
    curPrice: latest,
    costPrice,
    totalAmount,
    quote,
  });
  const name = SymbolDataProvider.getCoinDisplay(coin);
  // `undefined`, an empty text and the number 0 all give "--". The average cost gets the same
  // decimals as the pair's price, so the two can be compared at a glance.
  const priceText = (price: Numeric | undefined) =>
    price ? num(price, { ...priceFormat(pair), coin: quote }) : '--';
  // Only the amount passes through `hide`. The ratio next to it stays visible when balances are
  // hidden, as it doesn't tell how much the user holds.
  const profitText = profitDecimal ? hide(`${num(profitDecimal, gainFormat(profitDecimal))} ${quote}`) : '--';
  /** Shares how the coin has performed, but not the user's balance. */
  const share = () =>
    openPoster(
      coinPoster(coin, {
        isGain: Number(profitDecimal) >= 0,
        change: ratio,
        average: priceText(costPrice),
        price: priceText(latest),
      }),
    );
  // The card of USDT has no profit, share button or explanation of the average cost, as its price
  // is constant. For other coins, the share button waits for a known profit: without one,
  // `Number(undefined)` is `NaN`, `NaN >= 0` is false, and the poster would present a loss.
  return (
    <View style={style.card}>
      <View style={style.top}>
        <TouchableOpacity onPress={() => navigate('SpotCoinOverView', { coin })} style={style.header}>
          <IconCoinMarket type="coin" target={coin} size={24} />
          <Text style={style.name}>{name}</Text>
          {coin !== quote && <Text style={[style.profit, { color }]}>{`${profitText} (${ratio})`}</Text>}
          <ForwardArrow size={16} color={color} />
        </TouchableOpacity>
        {coin !== quote && profitDecimal && <ShareButton isInline owner={name} onPress={share} />}
      </View>
      <FigureGrid
        figures={[
          { title: st('trade_wallet_balance'), value: balanceText(totalAmount, coin) },
          {
            title: st('trade_available_balance'),
            value: balanceText(free, coin),
            onAsk: () =>
              showExplanation({
                title: st('trade_available_balance'),
                content: st('coin_available_info'),
              }),
          },
          {
            title: st('spot_coin_asset_value'),
            value: balanceText(value, quote, quote),
          },
          {
            title: st('position_avg_price'),
            value: priceText(costPrice),
            onAsk: coin === quote ? undefined : () => void explainAverage(coin),
          },
          { title: st('future_sk_last_price'), value: priceText(latest) },
        ]}
      />
    </View>
  );
};

/** All balances available for spot trading. */
export const SpotAssets = () => {
  const st = useStr();
  const rows = useSpotAssets();
  // Has to stay above the early returns, because hooks must run in the same order on every render.
  // Until the rows are known, it gets an empty list.
  const { costPriceMap } = useCoinsOverViewDataMap((rows ?? []).map(({ coin }) => coin));
  // `undefined` means that the balances aren't known yet, which must not be shown as an empty
  // account.
  if (!rows) return <LoadingView size={24} style={{ paddingVertical: 32 }} />;
  if (!rows.length)
    return <EmptyComponent drawing="coins" text={st('spot_assets_none')} style={{ paddingVertical: 32 }} />;
  // The coin is the key, so a coin may occur in one row only. If the map has no cost for it, the
  // card shows "--".
  return rows.map((row) => <SpotAssetCard key={row.coin} row={row} costPrice={costPriceMap[row.coin]} />);
};

/**
 * `name` takes the free width, which pushes the profit and the arrow to the right edge.
 * `tabular-nums` gives all digits the same width, so the profit doesn't jitter as the price
 * changes.
 */
const styles = createStyles((t) => ({
  card: { gap: 2, paddingTop: 6, paddingBottom: 16, borderBottomWidth: 1, borderColor: t.divider },
  top: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  header: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  profit: { flexShrink: 1, ...font.body, fontVariant: ['tabular-nums'] },
}));
