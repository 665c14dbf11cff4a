/*
 * Lets the user pick one of their running dual investments or bots, and hands it to `onChoose`
 * along with its title. One query returns both kinds in a mixed list; `isDCAutoOrder` tells them
 * apart, first for filtering and then for choosing the row. Choosing only reports the entry, so
 * the parent decides what happens to the sheet.
 */
import { useStr } from '@/base/texts/translate';
import { useMinuteTick } from '@/component/hooks/useMinuteTick';
import { PagedRows } from '@/component/list/PagedRows';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { isDCAutoOrder } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { totalProfitOfBot, yearlyReturnOfBot } from '@/earn/dual/bot/cardFigures';
import type { DualEntry } from '@/earn/dual/dualQueries';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { getCurrentArbitrage } from '@/earn/dual/orders/roundProfit';
import { runningEntries } from '@/earn/dual/orders/runningEntries';
import { parameterRows } from '@/earn/dual/strategies/parameterRows';
import { BotFigure } from '@/earn/screens/dual/bot/BotFigure';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { useQuery } from '@/network/query/useQuery';

/**
 * The chosen value has either the key `bot` or the key `order`, which tells the receiver the kind
 * without another check.
 */
interface Props {
  /** `name` is the title of the investment in the post. */
  onChoose: (chosen: { bot: DualAutoBotOrder } | { order: DualOrder }, name: string) => void;
}

/** A bot with the values that readers of a post will see: profit, rates and its first parameter. */
const BotRow = ({ bot, onChoose }: Props & { bot: DualAutoBotOrder }) => {
  const { st, nameOf, botHeader } = useDualTexts();
  const { base, currency } = bot;
  // Profit and yearly return are both computed from this one price, so the two figures in a card
  // fit together.
  const price = useLatestPrice({ base, quote: currency });
  const name = st('dual_bot_title', { coin: nameOf(base) });
  const total = totalProfitOfBot(bot, price);
  const yearlyReturn = yearlyReturnOfBot(bot, price);
  // The two rates appear only if `current_invest` is set, as the current rate is computed for a
  // running round. Unset parameters are dropped before the first is taken: if the first is unset
  // and the second is set, the second is shown.
  return (
    <DualCard
      coin={base}
      currency={currency}
      {...botHeader(bot)}
      figures={[
        { title: total.title, value: <BotFigure figure={total} isLast={false} /> },
        ...(bot.current_invest
          ? [
              { title: st('dual_choose_rate_now'), value: getCurrentArbitrage(bot).apy },
              { title: st('dual_choose_rate_overall'), value: yearlyReturn.value },
            ]
          : []),
        ...parameterRows(bot)
          .filter(({ isSet }) => isSet)
          .slice(0, 1),
      ]}
      onPress={() => onChoose({ bot }, name)}
    />
  );
};

/**
 * Passes on the same title that the order has elsewhere, while the end date goes only into the
 * card's header.
 */
const OrderRow = ({ order, onChoose }: Props & { order: DualOrder }) => {
  const { st, title, orderHeader, shortDate } = useDualTexts();
  return (
    <DualCard
      coin={order.base}
      currency={order.currency}
      {...orderHeader(order, st('dual_ends_about', { date: shortDate(order.expire_time) }))}
      onPress={() => onChoose({ order }, title(order))}
    />
  );
};

/** Leaves out ended investments, as readers couldn't invest in them any more. The list contains no ended bots. */
const isRunning = (entry: DualEntry): boolean => {
  // Has to come first: it narrows the type, and `phaseOf` is meant for single orders.
  if (isDCAutoOrder(entry)) return true;
  const phase = phaseOf(entry);
  return phase === 'placing' || phase === 'running';
};

/** Selects one of the user's running dual investments or bots, for a post. */
export const ChooseDual = ({ onChoose }: Props) => {
  const st = useStr();
  const list = useQuery(runningEntries);
  // Removes investments that end while the list is open.
  useMinuteTick();
  // `rows` stays undefined until the data arrives, which differs from an empty array: that one
  // means that nothing is running, also when the filter has removed every entry. The two kinds
  // have different ids, so each row takes its key from its own field.
  return (
    <SheetScrollView contentContainerStyle={{ gap: 12, paddingVertical: 16 }}>
      <PagedRows rows={list.data?.filter(isRunning)} list={list} emptyState={st('dual_running_none')}>
        {(entry) =>
          isDCAutoOrder(entry) ? (
            <BotRow key={entry.hm_order_id} bot={entry} onChoose={onChoose} />
          ) : (
            <OrderRow key={entry.client_dual_id} order={entry} onChoose={onChoose} />
          )
        }
      </PagedRows>
    </SheetScrollView>
  );
};
