/*
 * Lists investments and bots as cards, either running or ended. Running entries come from one
 * polled query and carry a current price, while ended ones are loaded in pages below a profit
 * chart and get no price. While balances are hidden, neither list is mounted.
 */
import { PagedRows } from '@/component/list/PagedRows';
import { usePagedList } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { isDCAutoOrder } from '@/earn/dual/bot/autoState';
import { type DualEntry, dualHistory } from '@/earn/dual/dualQueries';
import { pollIntervalOfEntries, runningEntries } from '@/earn/dual/orders/runningEntries';
import { openOwnInvestments } from '@/earn/screens/dual/trial/openOwnInvestments';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { useQuery } from '@/network/query/useQuery';
import { DualBotRow } from './DualBotRow';
import { DualOrderRow } from './DualOrderRow';
import { StructuredOverviewBarGraph } from './StructuredOverviewBarGraph';
import { useIndexPriceOf } from './useIndexPriceOf';

/**
 * The check narrows the entry to a bot or an order, which keep their ids in different fields. The
 * id is the React key, so a card keeps its state when entries move.
 */
const cardOf = (entry: DualEntry, price?: string) =>
  isDCAutoOrder(entry) ? (
    <DualBotRow key={entry.hm_order_id} bot={entry} price={price} />
  ) : (
    <DualOrderRow key={entry.client_dual_id} order={entry} price={price} />
  );

const Running = () => {
  const { st } = useDualTexts();
  const list = useQuery({ ...runningEntries, refetchInterval: pollIntervalOfEntries });
  const priceOf = useIndexPriceOf(list.data);
  // Matches only a list that is loaded and empty. While `data` is undefined the comparison is
  // false, so the loading state goes on to `PagedRows`, which gets the query as `list`.
  if (list.data?.length === 0)
    return (
      <EmptyComponent
        drawing="coins"
        text={st('dual_running_none')}
        buttonText={st('dual_running_go')}
        onPress={openOwnInvestments}
        style={{ paddingVertical: 32 }}
      />
    );
  // `emptyState` is required, but never shown here: an empty list is handled above.
  return (
    <PagedRows rows={list.data} list={list} emptyState={st('dual_running_none')}>
      {(entry) => cardOf(entry, priceOf(entry))}
    </PagedRows>
  );
};

const Ended = () => {
  const { st } = useDualTexts();
  return (
    <>
      <StructuredOverviewBarGraph />
      <PagedRows pages={usePagedList(dualHistory)} drawing="clock" emptyState={st('future_no_data')}>
        {(entry) => cardOf(entry)}
      </PagedRows>
    </>
  );
};

/** Replaces the list while balances are hidden, as the orders themselves are private, too. */
const HiddenDualOrderList = ({ toggleHidden }: { toggleHidden: () => void }) => {
  const { st } = useDualTexts();
  return (
    <EmptyComponent
      drawing="coins"
      text={st('structured_hidden_order_list')}
      buttonText={st('structured_show_orders')}
      onPress={toggleHidden}
      style={{ paddingVertical: 32 }}
    />
  );
};

/** The user's dual investments and bots, running or ended. */
export const DaulOrderListPage = ({ isOver }: { isOver: boolean }) => {
  const { isHidden, toggleHidden } = useHideBalance();
  if (isHidden) return <HiddenDualOrderList toggleHidden={toggleHidden} />;
  // `Ended` and `Running` are separate components so that only the queries of the mounted one run.
  // Calling their hooks here instead would load both lists, even behind the hidden view.
  return isOver ? <Ended /> : <Running />;
};
