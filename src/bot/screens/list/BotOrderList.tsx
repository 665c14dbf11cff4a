import type { FlashListRef } from '@shopify/flash-list';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type BotFilter, OrderListStatus, setBotFilterInfo, useBotFilterInfo } from '@/bot/list/botFilter';
import { useBotList } from '@/bot/list/botList';
import { useLeaderNotices } from '@/bot/list/leaderNotices';
import { openBotTab } from '@/bot/list/openBotTab';
import { useListPrices } from '@/bot/list/useListPrices';
import { useLoggedPushes } from '@/bot/list/useLoggedPushes';
import { useRefreshAfterClosing } from '@/bot/list/useRefreshAfterClosing';
import { useRefreshCopyBotOrderList } from '@/bot/list/useRefreshCopyBotOrderList';
import { botQueryKey } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { useBackToTop } from '@/component/button/useBackToTop';
import { PagedList } from '@/component/list/PagedList';
import { RowVisibility } from '@/component/list/rowVisibility';
import { exchangeSymbolInfo } from '@/market/selection/selectedSymbols';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { queries } from '@/network/query/queries';
import { BotHeader } from './BotHeader';
import { BotListRow } from './BotListRow';
import { BotListSkeleton } from './BotListSkeleton';
import { BotsTotal } from './BotsTotal';
import { useMovedStopLimits } from './useMovedStopLimits';

interface Props {
  /** Limits the list to this group. */
  groupId?: string;
  /** Limits the list to closed bots of these kinds, ignoring the user's filter. */
  closedKinds?: BotFilter['orderType'];
  /**
   * Status that a link to this list selects. Each link passes a new object, so that it also works if the user has selected another
   * status since the last one.
   */
  wanted?: { status?: OrderListStatus };
}

const openCatalogue = () => openBotTab('createBotMenu');

const showAll = () => setBotFilterInfo({ orderType: 'all', orderPairType: 'all' });

/** Also refreshes the counts and the changes by leaders. */
const refresh = () => queries.refresh(botQueryKey);

/** List of the user's running or closed bots. */
export const BotOrderList = ({ groupId, closedKinds, wanted }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  // Keeps the bots up to date while the list is visible.
  useLiveBots();
  const listRef = useRef<FlashListRef<string>>(null);
  const [status, setStatus] = useState<OrderListStatus>(closedKinds ? 'history' : 'running');
  const [lastWanted, setLastWanted] = useState<Props['wanted']>();
  if (wanted !== lastWanted) {
    setLastWanted(wanted);
    if (wanted?.status) setStatus(wanted.status);
  }
  const userFilter = useBotFilterInfo();
  // The user's filter does not apply to groups and single kinds, as it could neither be seen nor reset there.
  const isPartialList = closedKinds !== undefined || groupId !== undefined;
  const filter: BotFilter = isPartialList
    ? { cardMode: userFilter.cardMode, orderPairType: 'all', orderType: closedKinds ?? 'all' }
    : userFilter;
  // The pair for the filters "current" and "others".
  const spotPair = useSlice(exchangeSymbolInfo) ?? undefined;
  const pair = filter.pair ?? spotPair;
  // Whether to show the button to the top. Hidden when the filter changes.
  const [isScrolledDown, onScrollList] = useBackToTop(
    [status, filter.orderPairType, filter.orderType].join(),
  );
  // `withUnknown` includes bots of kinds that this version doesn't support.
  const list = useBotList({ ...filter, status, groupId, pair, withUnknown: true }, Boolean(userId));
  const { listData: ids = [] } = list;
  // Loads the notices about changes by leaders, which the cards of copied bots show.
  useLeaderNotices(ids);
  useListPrices(list.listData);
  // Logs updates of the listed bots for support.
  useLoggedPushes(filter.orderType, ids);
  useRefreshAfterClosing(list.listData);
  // Polls copies of lead traders and groups, as there are no pushes for the bots inside.
  useRefreshCopyBotOrderList(ids);
  // Shows once that stop-limit orders, which used to be bots, have moved to the spot page.
  useMovedStopLimits(Boolean(userId) && !isPartialList);
  if (!userId && isInitialized) return <SignInUpView text={st('bot_list_guest')} style={style.guest} />;
  const isFiltered = !isPartialList && (filter.orderType !== 'all' || filter.orderPairType !== 'all');
  const isRunning = status === OrderListStatus.running;
  const emptyStateOf = () => {
    if (isFiltered)
      return {
        text: st('bot_list_none_filtered'),
        buttonText: st('bot_list_show_all'),
        onPress: showAll,
      };
    if (isRunning && !isPartialList)
      return { text: st('bot_list_none'), buttonText: st('bot_list_new'), onPress: openCatalogue };
    return { text: st('future_no_data') };
  };
  // There are no bots at all: the list isn't just empty because of the filter.
  const isEmpty = !isFiltered && list.listData?.length === 0;
  // The header scrolls with the cards, as it would take half of a small screen.
  const header = closedKinds ? undefined : (
    <BotHeader
      status={status}
      onStatus={setStatus}
      pair={pair}
      isGroup={groupId !== undefined}
      isEmpty={isEmpty}
    >
      {!isPartialList && isRunning && !isEmpty && <BotsTotal />}
    </BotHeader>
  );
  return (
    <View style={style.page}>
      <StreamNotice />
      <RowVisibility keys={list.listData}>
        {(visibilityProps) => (
          <PagedList
            list={{ ...list, refresh }}
            isLive
            header={header}
            listRef={listRef}
            onScroll={onScrollList}
            keyExtractor={(id) => id}
            renderItem={({ item, index }) => (
              <BotListRow id={item} index={index} isCompact={filter.cardMode !== 'fullMode'} />
            )}
            extraData={filter.cardMode}
            {...visibilityProps}
            contentContainerStyle={style.content}
            emptyState={{ drawing: 'bot', ...emptyStateOf() }}
            {...(!list.listData && !list.error && { ListEmptyComponent: <BotListSkeleton /> })}
          />
        )}
      </RowVisibility>
      {isScrolledDown && <BackToTopButton listRef={listRef} />}
    </View>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  guest: { paddingTop: 96, paddingHorizontal: 16 },
  content: { paddingBottom: 24 },
}));
