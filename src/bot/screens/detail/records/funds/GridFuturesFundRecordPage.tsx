/*
 * Opens the record tabs for the bot given in the route's parameters, behind a page for signed-in
 * users. The tab name from the route is translated by `keys` into the one that `RecordsTab`
 * expects.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { RecordsTab } from '@/bot/screens/detail/records/RecordsTab';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import type { FundRecordTab } from './routes';

/** Lists of `RecordsTab` by the tab names that the route uses. */
const keys = {
  Position: 'futuresPosition',
  Funding: 'funding',
  Margin: 'margin',
  Profit: 'withdrawnProfit',
} as const satisfies Record<FundRecordTab, string>;

/** Transfers, funding fees and position changes of a futures grid. */
const GridFuturesFundRecordPage = () => {
  const st = useStr();
  const isVisible = usePageActive();
  // Without parameters, `order` is `undefined` and the page shows a text instead of the tabs.
  // Without `screen`, "Position" leads to `futuresPosition` as the first tab.
  const { order, screen = 'Position' } = useParams('GridFuturesFundRecordPage') ?? {};
  return (
    <SignedInPage title={st('fund_records_title')}>
      {order ? (
        <RecordsTab bot={order} isVisible={isVisible} first={keys[screen]} />
      ) : (
        <EmptyComponent text={st('fund_records_unknown')} />
      )}
    </SignedInPage>
  );
};
export default GridFuturesFundRecordPage;
