/*
 * Builds the page of a token in three steps. The exported component reads and validates the
 * address, TokenPage loads the token and repeats the request at an interval, and TokenContent
 * shows it with the list of the selected tab. Since TokenContent is rendered only with a loaded
 * token, its hooks can rely on one. The tab and the filters are its state, and they decide which
 * of the further requests are made.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { StackParams } from '@/base/route/navigation';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import type { LoadedList } from '@/component/list/useAutoLoadMore';
import { usePagedList } from '@/component/list/usePagedList';
import { useUnpagedList } from '@/component/list/useUnpagedList';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { useWalletFormatters } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { WalletAccountService } from '@/onchain/requests';
import type { SelectedFilters } from '@/onchain/screens/lists/listFilters';
import { tagsIn, tradeFilterIn, tradeFilters } from '@/onchain/screens/lists/tradeFilters';
import { WalletList } from '@/onchain/screens/lists/WalletList';
import { shareWallet } from '@/onchain/share/shareWallet';
import { tokenLink, tokenShareTitle } from '@/onchain/token/tokenShare';
import { useBlockPollInterval } from '@/onchain/token/useBlockPollInterval';
import { TokenStar } from '@/onchain/views/token/TokenStar';
import { UnknownAddressPage } from '@/onchain/views/UnknownAddressPage';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';
import { CoinPageHeader } from './CoinPageHeader';
import { HolderItem } from './HolderItem';
import { type RenderedRow, renderedRowList, renderRows } from './pageLists';
import { TokenActionBar } from './TokenActionBar';
import { TokenActivityItem } from './TokenActivityItem';
import { TokenInformation } from './TokenInformation';
import { type TokenTab, TokenTabs } from './TokenTabs';

/**
 * Taken from the props of WalletList, so that it follows changes there.
 */
type EmptyState = ComponentProps<typeof WalletList<RenderedRow>>['emptyState'];

/** Content of the page once the token is loaded: price and chart, with one of three lists below. */
const TokenContent = ({ token, refresh }: { token: TokenDetail; refresh: () => Promise<unknown> }) => {
  const st = useStr();
  // Trades require a sign-in. This both holds back their request and selects the guest's version
  // of the tab below.
  const isSignedIn = useAccountInfoUserId() !== undefined;
  const { token_address } = token;
  // The page starts with the information, so neither trades nor holders are requested before their
  // tab is selected.
  const [selectedTab, setSelectedTab] = useState<TokenTab>('coinInfoPage');
  // Kept here and not in TokenTabs, because the filters are chosen there but used in the request
  // below. They also survive a change of tabs. The token's address is added after the filter
  // fields, so a filter can't replace it.
  const [selectedFilters, setSelectedFilters] = useState<SelectedFilters>({});
  // The server takes the category of traders as tags, and all other filters as fields.
  const trades = usePagedList({
    ...WalletAccountService.getDegenFeedList(tagsIn(selectedFilters), {
      ...tradeFilterIn(selectedFilters),
      token_address,
    }),
    enabled: isSignedIn && selectedTab === 'coinActivityPage',
  });
  // In contrast to the trades, holders are loaded for guests as well.
  const holders = useUnpagedList(WalletAccountService.getTokenHolders(token_address), {
    enabled: selectedTab === 'coinHoldersPage',
  });
  // What the list shows for each tab. Rows are reduced to a key and a finished view, so that one
  // kind of list can display information, trades and holders. The info tab and the guest's version
  // have no request of their own, so pulling to refresh reloads the token there.
  const lists: Record<TokenTab, { list: LoadedList<RenderedRow>; emptyState?: EmptyState }> = {
    // All tabs share one list, so this content is a list with a single row.
    coinInfoPage: {
      list: {
        listData: [{ key: 'info', view: <TokenInformation token={token} /> }],
        refreshing: false,
        refresh,
      },
    },
    coinActivityPage: isSignedIn
      ? {
          list: renderRows(trades, (trade) => ({
            key: trade.trade_id,
            view: <TokenActivityItem trade={trade} />,
          })),
        }
      : {
          list: { listData: [], refreshing: false, refresh },
          emptyState: {
            text: st('onchain_token_activity_guest'),
            buttonText: st('word_sign_in'),
            // The page loads the trades by itself after the sign-in.
            onPress: withWalletSignIn(() => {}),
          },
        },
    coinHoldersPage: {
      list: renderRows(holders, (holder) => ({
        key: holder.wallet_address,
        view: <HolderItem {...{ holder, token_address }} />,
      })),
    },
  };
  // A change of tabs swaps the props of the same WalletList instead of rendering another one. The
  // chart and the tabs are part of its header, while the action bar is outside the list. Tabs
  // without an emptyState leave that prop unset.
  return (
    <>
      <WalletList
        kind={renderedRowList}
        {...lists[selectedTab]}
        header={
          <View>
            <CoinPageHeader token={token} />
            <TokenTabs
              token={token}
              selectedTab={selectedTab}
              onSelectTab={setSelectedTab}
              filterProps={{ filters: tradeFilters, chosen: selectedFilters, onChoose: setSelectedFilters }}
            />
          </View>
        }
      />
      <TokenActionBar token={token} />
    </>
  );
};

const TokenPage = ({ token_address }: { token_address: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const refetchInterval = useBlockPollInterval();
  // The interval is added to the options of the request. An updated token is passed down as a
  // prop, which renews the price in the header without resetting the selected tab.
  const queryOptions = { ...WalletAccountService.getTokenBasicInfo(token_address), refetchInterval };
  const queryResult = useQuery(queryOptions);
  // The token is undefined until the first answer. The refetch function doubles as the refresh
  // action of TokenContent.
  const { data: token, error, refetch } = queryResult;
  // Takes the token as a parameter, because the one above may still be undefined; the button
  // exists only once it is loaded. The link is built from the validated address.
  const share = (loadedToken: TokenDetail) =>
    shareWallet({
      scene: 'crypto_detail',
      title: tokenShareTitle(loadedToken, st, format),
      link: tokenLink(token_address),
    });
  // The content depends on the token alone and not on the error, so an error doesn't replace the
  // page while a token is present. Without a token, the same place shows the loading state or the
  // error message. The title is empty until then.
  return (
    <View style={style.page}>
      <PageHeader
        title={token?.name ?? ''}
        end={
          token && (
            <View style={style.end}>
              <TokenStar token={token} />
              <ShareButton onPress={() => share(token)} />
            </View>
          )
        }
      />
      {token ? (
        <TokenContent token={token} refresh={refetch} />
      ) : (
        <PageLoadingOrError query={queryResult} text={WalletParseErrorUtils.getErrorMessage(error, $st)} />
      )}
    </View>
  );
};

/** Page of a token. Links can open it, so the address is validated first. */
export default function WalletCoinDetailPage() {
  const { params } = useRoute<RouteProp<StackParams, 'WalletCoinDetailPage'>>();
  // The parameters can be missing altogether, hence the optional access. A falsy result leads to
  // the page for unknown addresses, and no request is made.
  const token_address = readAddress(params?.token_address);
  // The key makes React build a new page when another address is opened in the same screen.
  // Otherwise, the tab and filters chosen for the previous token could carry over.
  if (token_address) return <TokenPage key={token_address} token_address={token_address} />;
  return <UnknownAddressPage />;
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  end: { flexDirection: 'row', alignItems: 'center' },
}));
