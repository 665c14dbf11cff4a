/*
 * Shows the user's balances as one flat, virtualized list with foldable sections, account tabs and
 * a coin search. `AssetsPage` decides between the sign-in page and the content, and `Holdings`
 * does the rest: it picks the sections of the current tab, turns them into typed items and renders
 * each item by its type. Search text and folded sections are local state, while the tab is shared
 * with the header and must be reset on leaving. If no items result, `renderEmpty` tells apart
 * loading, failure, a search without matches and an account without coins.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { TapGuard } from '@/component/button/TapGuard';
import { useBackToTop } from '@/component/button/useBackToTop';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { useQuery } from '@/network/query/useQuery';
import { useMainAccountDetail } from '@/wallet/balances/accountDetail';
import { resetAccountTab, useAccountTab } from '@/wallet/balances/accountTab';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { isCoinDisplayRow } from '@/wallet/balances/displayRows';
import { useBalancesStale } from '@/wallet/balances/fullBalance';
import { smallBalances } from '@/wallet/conversion/smallBalances';
import { useAssetProfitMap } from '@/wallet/worth/assetProfit';
import { AssetsBar } from './AssetsBar';
import { AssetsHeader } from './AssetsHeader';
import { BalancesLoadingOrError } from './BalancesLoadingOrError';
import { BonusSection } from './BonusSection';
import { EmptyBalances } from './EmptyBalances';
import { HoldingRow } from './HoldingRow';
import { findCoins, type HoldingItem, keyOfRow, sectionsOfTab, toItems } from './holdings';
import { MoreRowsButton } from './MoreRowsButton';
import { SectionHeader } from './SectionHeader';
import { SmallBalanceSwapButton } from './SmallBalanceSwapButton';

/**
 * The section is part of the key because the same coin can be held in several accounts, and list
 * keys must be unique. A header gets a key like "header/spot/", with nothing after the last slash.
 * The conversion item has no section, so its type has to suffice, which allows one such item per
 * list.
 */
const keyOf = (item: HoldingItem) => {
  if (item.type === 'convert') return item.type;
  return `${item.type}/${item.section.key}/${item.type === 'row' ? keyOfRow(item.row) : ''}`;
};

const Holdings = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { detail: balances, refreshing, onRefresh } = useMainAccountDetail();
  const isStale = useBalancesStale();
  const { refreshControl, refreshButton } = pullToRefresh({ isRefreshing: refreshing, onRefresh });
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set());
  /** Undefined while the search is closed, empty before the first letter. */
  const [search, setSearch] = useState<string>();
  const list = useRef<FlashListRef<HoldingItem>>(null);
  const [isFarDown, followScroll] = useBackToTop();
  const tab = useAccountTab();
  // The next visit starts with all accounts.
  useEffect(() => () => void resetAccountTab(), []);
  // Asked for only while the page is active. Until an answer arrives, the empty default keeps the
  // offer to convert out of the list.
  const { data: convertible = [] } = useQuery({ ...smallBalances('USDT'), enabled: usePageActive() });
  const sections = balances && sectionsOfTab(balances, tab);
  // An empty search counts as none here, so the full list stays until the first letter is typed.
  // From then on `folded` is ignored, and matches in folded sections can appear too.
  const items =
    sections && (search ? findCoins(sections, search) : toItems(sections, folded, convertible.length > 0));
  // Rows of meme coins show the user's profit instead of the price change.
  const memes = sections?.find(({ key }) => key === MainGroupTypeEnum.snarlow)?.data.filter(isCoinDisplayRow);
  // Called even without meme coins, with an empty list, because a hook must not be skipped in some
  // renderings.
  const profits = useAssetProfitMap(memes ?? []);
  // Builds a new set each time, since React ignores an update that returns the same object. If
  // "spot" is folded, toggling "spot" leaves an empty set, and toggling "lending" gives both keys.
  const toggleSection = (key: string) =>
    setFolded((foldedKeys) =>
      foldedKeys.has(key)
        ? new Set([...foldedKeys].filter((foldedKey) => foldedKey !== key))
        : new Set([...foldedKeys, key]),
    );

  const renderHoldingItem = (item: HoldingItem) => {
    if (item.type === 'header') {
      // The tab already names the account.
      const title = tab === 'futures' ? st('word_coins') : item.section.title;
      // Only a copy gets the other title. The key stays the same, so a section folded in one tab
      // is also folded in the other.
      return (
        <SectionHeader
          section={{ ...item.section, title }}
          isOpen={item.isOpen}
          onPress={() => toggleSection(item.section.key)}
        />
      );
    }
    // `profits` uses the same keys as the rows. A row without an entry gets `undefined`.
    if (item.type === 'row') {
      const { section, row } = item;
      return <HoldingRow group={section.key} row={row} profit={profits[keyOfRow(row)]} />;
    }
    if (item.type === 'convert') return <SmallBalanceSwapButton style={style.framed} />;
    // Reached by whichever type is left over, so a new item type needs its own branch above this
    // line.
    return <MoreRowsButton section={item.section} style={style.framed} />;
  };

  // The order of the checks matters: as long as the spot balances are unknown, neither "no coins"
  // nor the view for an empty account may appear, as both would claim something about the
  // balances.
  const renderEmpty = () => {
    if (!balances?.isKnown('spot')) {
      // Balances that have loaded without the spot account: the server couldn't load this account.
      const isSpotMissing = balances !== undefined;
      // Without balances and without a failed request, both conditions are false and the skeleton
      // appears.
      return <BalancesLoadingOrError hasFailed={isStale || isSpotMissing} onRetry={onRefresh} />;
    }
    if (search)
      return <EmptyComponent drawing="search" text={st('assets_search_none')} style={style.empty} />;
    // `FuturesSection` in the header offers a transfer.
    if (tab === 'futures') return null;
    // Stored balances may be from before the first deposit.
    return balances.isStored ? (
      <BalancesLoadingOrError hasFailed={isStale} onRetry={onRefresh} />
    ) : (
      <EmptyBalances />
    );
  };

  // The header is passed as an element, not as a function defined here: a new function in each
  // rendering would be a new component type to React, which would remount the header and take the
  // focus from the search field at each letter. `getItemType` lets the list recycle views among
  // items of the same type only.
  return (
    <>
      <FlashList
        ref={list}
        onScroll={followScroll}
        data={items ?? []}
        keyExtractor={keyOf}
        getItemType={({ type }) => type}
        renderItem={({ item }) => renderHoldingItem(item)}
        refreshControl={refreshControl}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingBottom: bottom + 24 }}
        ListHeaderComponent={
          <AssetsHeader {...{ balances, isStale, refreshButton, search }} onSearch={setSearch} />
        }
        ListEmptyComponent={renderEmpty()}
        ListFooterComponent={balances && search === undefined ? <BonusSection /> : null}
      />
      {isFarDown && <BackToTopButton listRef={list} />}
    </>
  );
};

/** All balances of the user, with their values. */
export default function AssetsPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Until `isInitialized` is true, a missing user ID doesn't yet mean a guest, so the sign-in page
  // has to wait for it.
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  // The notice about old balances moves the rows, so `TapGuard` ignores taps for a moment, as after the first rendering.
  const isStale = useBalancesStale();
  // Without data, the dark `AssetsBar` would be empty. This page asks guests to sign in instead.
  if (isInitialized && !userId) return <SignedInPage title={st('assets_title')}>{null}</SignedInPage>;
  // `AssetsBar` stays outside `TapGuard`, so the back button keeps working while taps on the moved
  // rows are ignored.
  return (
    <View style={style.page}>
      <AssetsBar />
      <SignedInOnly>
        <TapGuard positionKey={String(isStale)}>
          <Holdings />
        </TapGuard>
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  framed: { marginHorizontal: 16, marginTop: 8, marginBottom: 8 },
  empty: { paddingTop: 48, paddingHorizontal: 24 },
}));
