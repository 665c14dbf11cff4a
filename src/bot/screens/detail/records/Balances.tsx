/*
 * Builds up to three titled rows from two sources: the first and final balances are derived from
 * the bot itself, while the sales at closing are fetched by a query. Final balances act as the
 * switch for that query, so no request is sent for a bot that has none. Each source ends as plain
 * text with one line per coin or sale. Rows with empty text are dropped, and if none are left
 * nothing is rendered.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { priceText } from '@/bot/card/figureTexts';
import { recordsKeyOf } from '@/bot/change/changeBot';
import { finalBalancesOf, initialBalancesOf } from '@/bot/detail/balances';
import { queryBotExchangeCloseOrderList } from '@/bot/detail/records/exchangeOrders';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ParamsList } from '@/component/row/ParamsList';
import { coinName } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';

/** What a bot held at its start and at its end, and what it sold when it closed. */
export const Balances = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const num = useNum();
  const { id, orderType } = bot;
  const finalBalances = finalBalancesOf(bot);
  // The default covers loading, failure and a disabled query alike: the sold text is then empty,
  // so its row is missing until the orders arrive.
  const { data: closingOrders = [] } = useQuery({
    key: [...recordsKeyOf(id), 'closingOrders'],
    queryFn: () => queryBotExchangeCloseOrderList(id, orderType),
    enabled: finalBalances.length > 0,
  });
  const textOf = (balances: typeof finalBalances) =>
    balances.map(({ coin, amount }) => readableAmount(num, amount, coinName(coin))).join('\n');
  // Purchases among the closing orders are skipped. Two sales give two lines, each with the filled
  // amount in the base coin and the average price in the quote coin.
  const soldText = closingOrders
    .filter(({ exchangeCustomOrder: { side } }) => side === 'sell')
    .map(({ base, quote, exchangeCustomOrder: { filled_amount: amount, avgDealPrice: price } }) =>
      st('bot_records_amount_at', {
        amount: readableAmount(num, amount, coinName(base)),
        price: priceText(price, { base, quote }, num, coinName(quote)),
      }),
    )
    .join('\n');
  const rows = [
    { title: st('bot_holdings_first'), value: textOf(initialBalancesOf(bot)) },
    { title: st('bot_holdings_end'), value: textOf(finalBalances) },
    { title: st('bot_records_sold_at_end'), value: soldText },
  ].filter(({ value }) => value);
  return rows.length > 0 && <ParamsList data={rows} />;
};
