/*
 * Page that reads the address of a grid from the route, loads that bot, and shows its history in
 * one of two lists. If the parameters don't form an address, it shows a message and loads nothing.
 * The list can be chosen only after loading, as the choice depends on the bot's own tabs. The
 * declaration at the end gives the route its parameter type.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { type BotAddress, parseBotAddress } from '@/bot/detail/botAddress';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { OwnBotLoader } from '@/bot/screens/detail/OwnBotLoader';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PositionRecord } from './funds/fundRecords';
import { GridPositionRecordView } from './GridPositionRecordView';

/** Changes of a grid's investment and settings, such as added money. */
export default function GridPositionRecordPage() {
  const st = useStr();
  // Both lists were made for tabs and expect to be told whether they are visible. Here the whole
  // page plays the part of the tab.
  const isVisible = usePageActive();
  // Must equal the key in `RouteParams` below, which differs from the name of the component.
  const pageName = 'GridPositionChangeRecordPage';
  const grid = parseBotAddress(pageName, useParams(pageName));
  return (
    <SignedInPage title={st('fund_records_position')}>
      {grid ? (
        <OwnBotLoader {...grid}>
          {(bot) => {
            // Futures grids list these changes on a tab of their own, and in another format.
            const List = detailOf(bot).records(bot).includes('futuresPosition')
              ? PositionRecord
              : GridPositionRecordView;
            return <List {...{ bot, isVisible }} />;
          }}
        </OwnBotLoader>
      ) : (
        <EmptyComponent text={st('bot_detail_unknown')} style={{ paddingTop: 96 }} />
      )}
    </SignedInPage>
  );
}

/**
 * Merged into the router's interface, so that `navigate` and `useParams` know which parameters
 * this route takes.
 */
declare module '@/base/route/params' {
  interface RouteParams {
    GridPositionChangeRecordPage: BotAddress;
  }
}
