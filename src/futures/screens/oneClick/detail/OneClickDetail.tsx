/*
 * Resolves a position id from the route to a record and shows that record as a row of pills above
 * the chosen tab. Control narrows step by step: the default export deals with a missing id,
 * `Position` with markets and loading, and `Tabs` with the choice of tab. The loaded `order` is
 * passed down as a prop, so a newer record reaches the mounted tab without a new page.
 */
import { type ComponentType, useState } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { WithFuturesAccount } from '@/futures/screens/account/WithFuturesAccount';
import { useIsMarketLoaded } from '@/market/catalogue/useSymbols';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { isRejection } from '@/network/request/isRejection';
import { OrderParams } from './OrderParams';
import { FundingRecords, MarginRecords, StepRecords, ExitRecords, type TabProps } from './recordTabs';
import { useOneClickRecord } from './useOneClickRecord';

/**
 * The order of the entries is the order of the pills, because `allTabs` is read from the keys. An
 * entry added here shows up for traded positions only, until it is also listed in
 * `tabsWithoutTrades`.
 */
const tabs = {
  orderParams: { title: 'word_position', Tab: OrderParams },
  tradeRecords: { title: 'word_trades', Tab: StepRecords },
  fundingFee: { title: 'record_funding', Tab: FundingRecords },
  marginRecords: { title: 'one_click_margin', Tab: MarginRecords },
  tpslRecords: { title: 'futures_with_exits', Tab: ExitRecords },
} as const satisfies Record<string, { title: PlainMessageId; Tab: ComponentType<TabProps> }>;
type DetailTabKey = keyof typeof tabs;
const allTabs = Object.keys(tabs) as DetailTabKey[];
/** Tabs of a position without trades. */
const tabsWithoutTrades: readonly DetailTabKey[] = ['orderParams', 'tpslRecords'];

/** `qty_long` and `qty_short` contain all purchases and sales, so they aren't 0 after the position was closed. */
const hasTraded = ({ qty_long, qty_short }: OneClickOrder) => Boolean(Number(qty_long) || Number(qty_short));

const Tabs = ({ order }: TabProps) => {
  const st = useStr();
  const [selectedTab, setSelectedTab] = useState<DetailTabKey>('orderParams');
  // With `qty_long` '0.5' and `qty_short` '0' all tabs are offered. If both are '0' or missing,
  // only the two in `tabsWithoutTrades` are.
  const keys = hasTraded(order) ? allTabs : tabsWithoutTrades;
  // Checked on each render instead of resetting the state, so a selection that the current record
  // doesn't offer can't mount its tab.
  const key = keys.includes(selectedTab) ? selectedTab : 'orderParams';
  const { Tab } = tabs[key];
  return (
    <>
      <ChoicePills
        choices={keys.map((name) => ({ key: name, title: st(tabs[name].title) }))}
        chosen={key}
        onChoose={setSelectedTab}
      />
      <View style={{ flex: 1 }}>
        <Tab key={key} order={order} />
      </View>
    </>
  );
};

const Position = ({ id }: { id: string }) => {
  const st = useStr();
  const hasMarkets = useIsMarketLoaded('.PERP');
  const isActive = usePageActive();
  const { order, error, refetch } = useOneClickRecord(id, hasMarkets && isActive);
  if (!hasMarkets) return <MarketsPlaceholder />;
  // The record goes before the error, so a failed reload leaves the last known values on the page.
  if (order) return <Tabs order={order} />;
  return (
    <PageLoadingOrError
      isLoading={!error}
      error={error}
      onRetry={refetch}
      // The server rejects ids that it doesn't know.
      text={isRejection(error) ? st('one_click_detail_unknown') : undefined}
    />
  );
};

/** Details and records of a one-click position, open or ended. */
export default function OneClickDetail() {
  const st = useStr();
  // An empty id is treated like a missing one. `Position` gets the id as its `key`, because the
  // record hook remembers the last open record in state, which mustn't carry over to another
  // position.
  const { orderId } = useParams('SimpleFutureDetail') ?? {};
  return (
    <SignedInPage title={st('one_click_detail')}>
      {orderId ? (
        <WithFuturesAccount>
          <Position key={orderId} id={orderId} />
        </WithFuturesAccount>
      ) : (
        <EmptyComponent text={st('one_click_detail_unknown')} style={{ paddingTop: 96 }} />
      )}
    </SignedInPage>
  );
}
