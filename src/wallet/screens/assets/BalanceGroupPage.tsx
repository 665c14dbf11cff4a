import { useState } from 'react';
import { map, type Observable, throwError } from 'rxjs';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { type PagedListState, useAllPages, usePagedList } from '@/component/list/usePagedList';
import type { ListPage } from '@/network/query/ListPage';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { type BalanceGroup, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { combineDisplayList, isCoinDisplayRow } from '@/wallet/balances/displayRows';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { useAssetProfitMap } from '@/wallet/worth/assetProfit';
import { HoldingRow } from './HoldingRow';
import { keyOfRow, rowsInOrder } from './holdings';

type GroupRow = NonNullable<BalanceGroup['list']>[number];

/** Marks a missing page token, so that the list shows an error instead of ending early. */
const missingToken = '';

const loadPage = (app_lang: string, type: string, page_token: string): Observable<ListPage<GroupRow>> =>
  page_token === missingToken
    ? throwError(() => new Error(`The group ${type} has no further page`))
    : AssetAPILib.getBalancesFullDetail({ app_lang, type, page_token }).pipe(
        map(({ list: rows = [], has_more, next_page_token = missingToken }) => ({
          rows,
          next: has_more ? next_page_token : undefined,
        })),
      );

/**
 * Returns the rows once all pages are loaded, or one has failed. Until then, returns the previous rows during a refresh, and
 * `undefined` at first. The app sorts the rows by value, and even the last page can contain the highest.
 */
const useCompleteRows = ({ listData, hasMore, hasNextPageFailed }: PagedListState<GroupRow>) => {
  const [previousRows, setPreviousRows] = useState<readonly GroupRow[]>();
  const isLoadingFurtherPages = listData !== undefined && hasMore && !hasNextPageFailed;
  if (isLoadingFurtherPages) return previousRows;
  // Kept for the next refresh.
  if (listData !== previousRows) setPreviousRows(listData);
  return listData;
};

const Rows = ({ type }: { type: string }) => {
  const app_lang = useLocale();
  const prices = useBalancesFull(app_lang)?.prices;
  const list = useAllPages(
    usePagedList({
      key: ['balanceGroup', type, app_lang],
      queryFn: (page_token = '0') => loadPage(app_lang, type, page_token),
    }),
  );
  const completeRows = useCompleteRows(list);
  const rows = completeRows && rowsInOrder(combineDisplayList(type, prices, completeRows));
  // Only holdings on the meme coin market show their profit.
  const memes = type === MainGroupTypeEnum.snarlow ? rows?.filter(isCoinDisplayRow) : undefined;
  const profits = useAssetProfitMap(memes ?? []);
  return (
    <PagedList
      list={{ ...list, listData: rows }}
      keyExtractor={keyOfRow}
      renderItem={({ item }) => <HoldingRow group={type} row={item} profit={profits[keyOfRow(item)]} />}
    />
  );
};

/** All balances of a group. */
export default function BalanceGroupPage() {
  const st = useStr();
  const { type = MainGroupTypeEnum.trading_bot } = useParams('BalanceGroupPage') ?? {};
  // Groups of the futures account don't open this page, as the assets page shows them in full.
  const title = useBalancesFull(useLocale())?.bot_account?.detail?.find(
    (group) => group.type === type,
  )?.title;
  return (
    <SignedInPage title={title ?? st('assets_title')}>
      <Rows key={type} type={type} />
    </SignedInPage>
  );
}
