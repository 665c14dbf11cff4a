import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useInterceptWalletBiometricAuth } from '@/onchain/screens/gate/walletGate';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { IdentityRequired } from '@/wallet/views/IdentityRequired';
import { useDepositKycIntercept } from '@/wallet/views/useDepositKycIntercept';
import { exchangeCoinOf } from './exchangeCoins';
import { WalletWithdrawSelectCoinView } from './WalletWithdrawSelectCoinView';

const Tokens = () => {
  const { isFromTrelm, targetAddress } = useParams('WalletWithdrawSelectCoinPage') ?? {};
  // On this page, the parameter stands for a transfer from the on-chain wallet (Trelm) to the user's account at the exchange.
  const isToExchange = isFromTrelm === true;
  const isFocused = usePageFocused();
  const isIdentityRequired = useDepositKycIntercept('withdraw', isFocused && isToExchange);
  // Blocks the page until the user enables confirmations with this device.
  useInterceptWalletBiometricAuth({
    isFocused,
    fromPage: 'WalletWithdrawSelectCoinPage',
    // Transfers to the exchange need no verification.
    isOff: isToExchange,
  });
  const coinsQuery = useLiveChainCoins(isToExchange);
  const { data: coins } = coinsQuery;
  if (isIdentityRequired) return <IdentityRequired />;
  if (isToExchange && !coins) return <PageLoadingOrError query={coinsQuery} />;
  return (
    <WalletWithdrawSelectCoinView
      isOffered={
        isToExchange ? ({ token_address }) => exchangeCoinOf(coins, token_address) !== undefined : undefined
      }
      onSelectCoin={(currentCoin) =>
        navigate('WalletWithdrawPage', { currentCoin, isFromTrelm, targetAddress })
      }
    />
  );
};

/** Selects a token to send to an address, or to the user's account at the exchange. */
export default function WalletWithdrawSelectCoinPage() {
  const st = useStr();
  const { isFromTrelm } = useParams('WalletWithdrawSelectCoinPage') ?? {};
  return (
    <SignedInPage
      title={st(isFromTrelm === true ? 'trade_wallet_account_transfer_from_trelm' : 'onchain_send')}
    >
      <Tokens />
    </SignedInPage>
  );
}
