import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useWalletFormatters } from '@/onchain/amounts';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { hasTrades } from '@/onchain/records/traders';
import { WalletAccountService } from '@/onchain/requests';
import { useTrelmSharePictureHandler } from '@/onchain/share/useTrelmSharePictureHandler';
import { useTokenProfits } from '@/onchain/token/useTokenProfits';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { ProfitCard } from './ProfitCard';

interface Props {
  token: TokenDetail;
  walletAddress: string;
  /** Quantity of the token. */
  balance: string;
}

const Holding = ({ token, walletAddress, balance }: Props) => {
  const st = useStr();
  const format = useWalletFormatters();
  // `valueText` formats dollars, `hide` takes a formatted text. Both mask amounts if the user has hidden them.
  const { valueText, hide } = useAmountFormatters();
  const share = useTrelmSharePictureHandler('crypto_detail_holding');
  const { data } = useQuery(WalletAccountService.getDegenOperationDetail(walletAddress, token.token_address));
  const { holding } = data ?? {};
  // Until the holding has loaded, its profits read "--".
  const unknown = { unrealized_profit: 'NaN', realized_profit: 'NaN', cost: 'NaN' };
  // A wallet that has received the token without buying it has no trades to share.
  const hasNothingToShare = holding !== undefined && !hasTrades(holding);
  const results = useTokenProfits(holding ?? unknown, (usd) => valueText(usd, { sign: 'always' }));
  return (
    <ProfitCard
      title={st('onchain_token_holding')}
      results={results}
      rows={[
        { title: st('onchain_trade_amount'), value: hide(format.roughly(balance)) },
        {
          title: st('onchain_token_worth'),
          value: valueText(new SafeDecimal(balance).times(token.price).toString()),
        },
        { title: st('onchain_token_avg_cost'), value: format.price(holding?.avg_cost) },
        { title: st('word_price'), value: format.price(token.price) },
      ]}
      onShare={
        hasNothingToShare ? undefined : () => share({ wallet_address: walletAddress, token, isOwn: true })
      }
    />
  );
};

/** The user's balance of a token, with its profit. Hidden without a balance. */
export const CoinHoldingCard = ({ token }: { token: TokenDetail }) => {
  const isSignedIn = useAccountInfoUserId() !== undefined;
  const { data: wallet } = useWalletAccountInfo();
  const { data: balance } = useQuery({
    ...WalletAccountService.getTokenBalanceInfo(token.token_address),
    enabled: isSignedIn,
  });
  const hasBalance = Number(balance) > 0;
  if (!wallet || !hasBalance) return null;
  return <Holding token={token} walletAddress={wallet.address} balance={String(balance)} />;
};
