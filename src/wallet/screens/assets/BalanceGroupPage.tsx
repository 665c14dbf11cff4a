import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { usePages } from '@/network/query/useQuery';
import { AssetAPILib } from '../../balances/AssetAPILib';
import { MainGroupTypeEnum } from '../../balances/balanceRecords';
import { useBalancesFull } from '../../balances/fullBalance';
import { combineDisplayList } from '../../balances/sections';
import { HoldingRow } from './HoldingRow';
import { keyOfRow } from './holdings';

const Rows = ({ type }: { type: MainGroupTypeEnum }) => {
  const app_lang = useLocale();
  const prices = useBalancesFull(app_lang)?.prices;
  const { data, isFetching, isError, hasNextPage, fetchNextPage, refetch } = usePages({
    key: ['balanceGroup', type, app_lang],
    ask: (page_token: string) => AssetAPILib.getBalancesFullDetail({ app_lang, type, page_token }),
    firstMark: '0',
    nextMark: ({ has_more, next_page_token }) => (has_more ? next_page_token : undefined),
  });
  const rows = combineDisplayList(
    type,
    prices,
    data?.flatMap(({ list = [] }) => list),
  );
  const stateNow = () => {
    if (isFetching) return rows.length ? RefreshState.FooterRefreshing : RefreshState.HeaderRefreshing;
    if (isError) return RefreshState.Failure;
    return hasNextPage ? RefreshState.Idle : RefreshState.NoMoreData;
  };
  return (
    <RefreshFlatList
      data={rows}
      keyExtractor={keyOfRow}
      renderItem={({ item }) => <HoldingRow group={type} row={item} />}
      refreshState={stateNow()}
      onHeaderRefresh={() => void refetch()}
      onFooterRefresh={() => void fetchNextPage()}
    />
  );
};

/** Everything of one kind, page by page. */
export default function BalanceGroupPage() {
  const st = useStr();
  const { type = MainGroupTypeEnum.trading_bot } = useParams('BalanceGroupPage') ?? {};
  const title = useBalancesFull(useLocale())?.bot_account?.detail?.find(
    (group) => group.type === type,
  )?.title;
  return (
    <SignedInPage title={title ?? st('assets_title')}>
      <Rows type={type} />
    </SignedInPage>
  );
}
