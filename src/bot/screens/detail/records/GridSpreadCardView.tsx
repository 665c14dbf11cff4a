import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { areFeesDeducted } from '@/bot/card/botState';
import type { TradePair } from '@/bot/detail/records/tradePairs';
import type { Trade } from '@/bot/detail/records/trades';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isNewerGrid } from '@/bot/read/newerGrids';
import { LinkRow } from '@/component/row/LinkRow';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { getTobeSoldText, isInverted } from './missingTrade';
import { ProfitAmount } from './ProfitAmount';
import { type RecordProps, recordRow } from './RecordList';

interface PairSideProps {
  bot: ExchangeOrder;
  pair: TradePair;
  trade?: Trade;
  isBuy: boolean;
}

const PairSide = ({ bot, pair, trade, isBuy }: PairSideProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const { symbolForUI, mode } = bot.exchangeGridV4FuturesOrder ?? {};
  const displayedPair = symbolForUI ?? SymbolDataProvider.getSymbol(bot.base, bot.quote);
  const price = mode && trade ? parsePriceForMode(trade.price, displayedPair, mode) : trade?.price;
  return (
    <View style={style.half}>
      <Text style={[style.side, isBuy && style.buy]}>
        {st(isBuy ? 'grid_transaction_buy' : 'grid_transaction_sell', {
          base: displayedPair?.baseDisplay ?? bot.baseDisplay,
        })}
      </Text>
      {trade ? (
        <>
          <Text style={style.price}>
            {num(price, { ...priceFormat(displayedPair), coin: displayedPair?.quoteDisplay ?? bot.quote })}
          </Text>
          <Text style={style.quiet}>{num(trade.amount, { precision: 8, coin: bot.baseDisplay })}</Text>
          <Text style={style.quiet}>{year_minute(trade.time)}</Text>
        </>
      ) : (
        <Text style={style.quiet}>{getTobeSoldText(bot, pair)}</Text>
      )}
    </View>
  );
};

/** Explains what the profit of a pair includes. Undefined for futures grids, and if the profit or its fees are missing. */
const profitTip = (bot: ExchangeOrder, { buy, sell, profit }: TradePair): string | undefined => {
  // Futures grids show the profit of their position separately.
  if (bot.exchangeGridV4FuturesOrder || Number.isNaN(Number(profit)) || !areFeesDeducted(bot))
    return undefined;
  // For example, if the fees exceed the difference between the two prices. Without a purchase, the cost of the coins is unknown.
  const isSoldBelowCost = buy && sell && Number(profit) < 0;
  if (isSoldBelowCost) return $st('grid_transaction_bottom_tip_negative', { base: bot.baseDisplay });
  // Newer grids have a text of their own, although both say "After fees".
  return $st(isNewerGrid(bot) ? 'grid_transaction_bottom_tip_2' : 'grid_transaction_bottom_tip_1');
};

/**
 * Row in the records of a grid, which earns by buying coins at one price and selling them at the next higher one: a purchase and
 * its sale, with their profit. One of them can be missing.
 */
export const GridSpreadCardView = recordRow(({ bot, record: pair }: RecordProps<TradePair>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { buy, sell, profit } = pair;
  // Coin-margined grids trade the inverted pair, so their sales are displayed as purchases.
  const [displayedPurchase, displayedSale] = isInverted(bot) ? [sell, buy] : [buy, sell];
  // Sales of coins that the grid has held from the start have a profit without a purchase.
  const hasResult = (buy && sell) || Math.abs(Number(profit)) > 0;
  const tip = hasResult && profitTip(bot, pair);
  return (
    <View style={style.card}>
      <View style={style.halves}>
        <PairSide bot={bot} pair={pair} trade={displayedPurchase} isBuy />
        <PairSide bot={bot} pair={pair} trade={displayedSale} isBuy={false} />
      </View>
      {hasResult && (
        <View style={style.profit}>
          <Text style={style.quiet}>{st('word_profit')}</Text>
          <ProfitAmount amount={profit} coin={bot.quote} />
        </View>
      )}
      {tip && <Text style={style.quiet}>{tip}</Text>}
      {Number(profit) > 0 &&
        bot.exchangeGridV3Order &&
        // The linked page only loads the user's own grids.
        !bot.isPublished && (
          <LinkRow
            text={st('grid_position_record_to_go')}
            style={style.link}
            onPress={() =>
              navigate('GridPositionChangeRecordPage', { orderId: bot.id, orderType: bot.orderType })
            }
          />
        )}
    </View>
  );
});

const styles = createStyles((t) => ({
  card: { gap: 8, padding: 16, borderBottomWidth: 1, borderColor: t.divider },
  halves: { flexDirection: 'row', gap: 16 },
  half: { flex: 1, gap: 4 },
  side: { ...font.label, fontWeight: '600', color: t.decrease },
  buy: { color: t.increase },
  price: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  link: { marginVertical: -8 },
  profit: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: 16 },
}));
