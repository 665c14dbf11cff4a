import { useNavigation } from '@react-navigation/native';
import History from 'lucide-react-native/icons/history';
import { useEffect, useState } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/navigationParts';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { chooseCoin } from './chooseCoin';
import {
  initialCurrencyOf,
  initialDestinationOf,
  isForOwnWallet,
  openChainOf,
  type WithdrawParams,
} from './initialWithdrawal';
import { useInitialParams } from './useInitialParams';
import { WithdrawalForm } from './WithdrawalForm';
import { WithdrawGate } from './WithdrawGate';

/** Chain of the user's own on-chain wallet. */
const walletChain = 'ERC20';

/** Stores coin and chain in the page's URL: after a reload, the address field restores its text, which belongs to this chain. */
const useChainInUrl = (coin: ChainCoin | undefined, { isToOwnWallet }: { isToOwnWallet: boolean }) => {
  const navigation = useNavigation();
  const { coinName, currency } = coin ?? {};
  useEffect(() => {
    if (!coinName) return;
    const chain = { coin: coinName, currency };
    // After a reload, the wallet's address is missing, so users can enter any address. `isFromTrelm` is then removed, as its title "To
    // your wallet" would be wrong.
    navigation.setParams((isToOwnWallet ? chain : { ...chain, isFromTrelm: undefined }) as object);
  }, [navigation, coinName, currency, isToOwnWallet]);
};

const CoinWithdrawal = ({ rows, ...params }: WithdrawParams & { rows: ChainCoin[] }) => {
  const st = useStr();
  // A `currency` is a coin on one of its chains, such as "USDT_TRC20".
  const [selectedCurrency, setSelectedCurrency] = useState(() => initialCurrencyOf(rows, params));
  const coin = rows.find(({ currency }) => currency === selectedCurrency);
  const isToOwnWallet = isForOwnWallet(params);
  useChainInUrl(coin, { isToOwnWallet });
  const selectCoin = (coinName: string) => setSelectedCurrency(openChainOf(rows, coinName));
  if (!coin && rows.length)
    return (
      <EmptyComponent
        drawing="coins"
        // A saved or earlier address can belong to a chain that the exchange has removed.
        text={st(selectedCurrency ? 'wallet_refused_closed' : 'withdraw_coin_unknown')}
        buttonText={st('deposit_select_coin')}
        onPress={() => chooseCoin(rows, selectCoin)}
        style={{ paddingTop: 96 }}
      />
    );
  if (!coin) return <EmptyComponent text={st('withdraw_network_closed')} style={{ paddingTop: 96 }} />;
  return (
    <WithdrawalForm
      rows={rows}
      coin={coin}
      initialDestination={initialDestinationOf(params, selectedCurrency)}
      isToOwnWallet={isToOwnWallet}
      onChooseCoin={selectCoin}
      onChooseChain={setSelectedCurrency}
    />
  );
};

const Content = (params: WithdrawParams) => {
  const coinsQuery = useLiveChainCoins();
  const { data: allRows } = coinsQuery;
  if (!allRows) return <PageLoadingOrError query={coinsQuery} />;
  const rows = isForOwnWallet(params)
    ? allRows.filter(({ protocol }) => protocol.toUpperCase() === walletChain)
    : allRows;
  return <CoinWithdrawal {...params} rows={rows} />;
};

const Withdrawal = () => {
  const params = useInitialParams('withdraw');
  return (
    <WithdrawGate>
      <Content {...params} />
    </WithdrawGate>
  );
};

/** Withdraws coins to an address, or sends them to another user. */
export default function WithdrawPage() {
  const st = useStr();
  const { accent } = useTheme();
  // `useInitialParams` removes the address from the parameters, but keeps these.
  const { isFromTrelm, isToUser } = useParams('withdraw') ?? {};
  const addressTitle = isFromTrelm ? 'withdraw_to_wallet' : 'withdraw_title';
  const isInternal = isToUser && !isFromTrelm;
  return (
    <SignedInPage
      title={st(isInternal ? 'withdraw_internal_title' : addressTitle)}
      right={
        <NavigationRight
          icon={<History size={20} color={accent} />}
          label={st('deposit_history')}
          onPress={() => navigate('dwHistory', { type: 'withdraw' })}
        />
      }
    >
      <Withdrawal />
    </SignedInPage>
  );
}
