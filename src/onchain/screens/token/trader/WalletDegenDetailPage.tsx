/*
 * Shows what one wallet has done with one token. The exported page reads both addresses from the
 * route and renders `DetailPage` only if both are valid. `DetailPage` loads the trader's result
 * and, separately, the paged list of activities. The list feeds both the rows and the chart marks
 * in the header, while the result fills the card above the rows. Header, card and column titles
 * are the list's header, so they scroll with it, and the buttons to trade stay in the footer.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import type { StackParams } from '@/base/route/navigation';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import { VButton } from '@/component/button/VButton';
import { usePagedList } from '@/component/list/usePagedList';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { WalletParseErrorUtils } from '@/onchain/errors';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { hasTrades, type WalletActivity } from '@/onchain/records/traders';
import { WalletAccountService } from '@/onchain/requests';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { QuickSwapFooter } from '@/onchain/screens/swap/QuickSwapFooter';
import { openSwap } from '@/onchain/screens/token/TokenActionBar';
import { useTrelmSharePictureHandler } from '@/onchain/share/useTrelmSharePictureHandler';
import { useBlockPollInterval } from '@/onchain/token/useBlockPollInterval';
import { useCompleteToken } from '@/onchain/token/useCompleteToken';
import { useTraderName } from '@/onchain/trader/traderName';
import { UnknownAddressPage } from '@/onchain/views/UnknownAddressPage';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';
import { DegenDetailCard } from './DegenDetailCard';
import { DetailPageHeader } from './DetailPageHeader';
import { TradeRow, TradeTitles } from './TradeRow';

const traderTrades: ListKind<WalletActivity> = {
  // A transaction can appear twice: with the paid and with the received token.
  keyOf: ({ transaction_hash, type }) => `${transaction_hash} ${type}`,
  Row: ({ item }) => <TradeRow activity={item} />,
};

interface PageProps {
  /** Address of the trader. */
  maker: string;
  /** Address of the token. */
  t: string;
  /** Trade from which the page was opened, if any. */
  trade_id?: string;
}

/**
 * Expects addresses that `readAddress` has accepted. All hooks run before the early return below,
 * as React needs the same hooks in the same order on each render.
 */
const DetailPage = ({ maker, t, trade_id }: PageProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const nameOf = useTraderName();
  const share = useTrelmSharePictureHandler('wallet_detail');
  const refetchInterval = useBlockPollInterval();
  // Adds the polling interval to the request's own options. The list of activities below is
  // requested without this interval.
  const queryOptions = {
    ...WalletAccountService.getDegenOperationDetail(maker, t, trade_id),
    refetchInterval,
  };
  const queryResult = useQuery(queryOptions);
  const { data, error } = queryResult;
  const activities = usePagedList(WalletAccountService.getWalletOperationListByToken(maker, t));
  // `data` is undefined during the first load, so the token is too.
  const { token } = useCompleteToken(data?.holding.token);
  // Stays false while the user's own address is unknown, since `undefined` never equals `maker`.
  const isOwn = useWalletAccountInfo().data?.address === maker;
  // Tests the data and not the error, so a failed refresh doesn't replace a page that still has
  // data. The title is empty because the trader's name and the token's symbol aren't known yet.
  if (!data || !token)
    return (
      <View style={style.page}>
        <PageHeader title="" />
        <PageLoadingOrError query={queryResult} text={WalletParseErrorUtils.getErrorMessage(error, $st)} />
      </View>
    );
  const { maker_info: trader, holding, trade } = data;
  const name = nameOf(maker, trader);
  // Shared by the button in the page header and the one in the card, so both create the same
  // picture. Both appear only if `hasTrades` accepts the holding.
  const sharePoster = () => share({ wallet_address: maker, token, isOwn });
  return (
    <View style={style.page}>
      <PageHeader
        title={st('onchain_trader_on_token', { name, symbol: token.symbol })}
        end={hasTrades(holding) && <ShareButton onPress={sharePoster} />}
      />
      <WalletList
        kind={traderTrades}
        list={activities}
        header={
          <View>
            <DetailPageHeader token={token} trade={trade} activities={activities.listData} />
            <DegenDetailCard trader={trader} holding={holding} onShare={sharePoster} />
            <TradeTitles />
          </View>
        }
      />
      <PageFooter>
        <View style={style.buttons}>
          {
            // Quick trades exchange ETH for the token, and need its decimals to calculate amounts.
            t !== ETH_ADDRESS && token.decimals !== undefined && <QuickSwapFooter token={token} />
          }
          <VButton text={st('trade_wallet_swap_title')} onPress={withWalletSignIn(() => openSwap(t))} />
        </View>
      </PageFooter>
    </View>
  );
};

/** Trades of a wallet with a single token. */
export default function WalletDegenDetailPage() {
  const { params } = useRoute<RouteProp<StackParams, 'WalletDegenDetailPage'>>();
  // The parameters can come from a link, so they may be missing or malformed. Either case ends at
  // `UnknownAddressPage`.
  const [maker, t] = [readAddress(params?.maker), readAddress(params?.t)];
  // The key remounts the page for another trader or token, so no state carries over from the
  // previous pair. A change of `trade_id` alone keeps the page mounted and only alters the
  // request.
  if (maker && t) return <DetailPage key={`${maker} ${t}`} {...{ maker, t, trade_id: params.trade_id }} />;
  return <UnknownAddressPage />;
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  buttons: { gap: 8 },
}));
