import { useNavigation } from '@react-navigation/native';
import History from 'lucide-react-native/icons/history';
import { useEffect, useState } from 'react';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import type { ParamsOf } from '@/base/route/params';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/navigationParts';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { checksumAddress, isEthereumAddress } from '@/wallet/address/ethereum';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { chooseCoin } from './chooseCoin';
import type { Destination } from './useDestination';
import { useInitialParams } from './useInitialParams';
import { WithdrawalForm } from './WithdrawalForm';
import { WithdrawGate } from './WithdrawGate';

/** Chain of the user's own on-chain wallet. */
const walletChain = 'ERC20';

type WithdrawParams = NonNullable<ParamsOf<'withdraw'>>;

/** Whether the user's on-chain wallet ("Trelm") has opened the page to receive coins. It passes its own address. */
const isToOwnWallet = ({ isFromTrelm, targetAddress }: WithdrawParams) =>
  isFromTrelm === true && targetAddress !== undefined;

/**
 * First open chain of a coin, or its first one if all are closed. For links and choices that name only the coin. The result is a
 * `currency`: a coin on one of its chains, such as "USDT_TRC20".
 */
const openChainOf = (rows: readonly ChainCoin[], coin: string) => {
  const coinChains = rows.filter(({ coinName }) => coinName === coin);
  return (coinChains.find(({ withdraw_enabled }) => withdraw_enabled) ?? coinChains[0])?.currency;
};

const defaultCoinOf = (rows: readonly ChainCoin[]) =>
  rows.some(({ coinName }) => coinName === 'USDT') ? 'USDT' : (rows[0]?.coinName ?? '');

/** Chain that is selected when the page opens, as a `currency`. */
const initialCurrencyOf = (
  rows: readonly ChainCoin[],
  { coin = defaultCoinOf(rows), currency, targetAddress }: WithdrawParams,
) => {
  // The address belongs to this chain, which is kept even if the exchange has removed it: the same address can exist on other
  // chains, so that a replacement would send the coins to the wrong one.
  if (currency && targetAddress) return currency;
  // The page's URL contains the chain that was selected before a reload. It is kept, even if it is closed by now.
  if (rows.some((row) => row.currency === currency)) return currency;
  return openChainOf(rows, coin);
};

const CoinWithdrawal = ({ rows, ...params }: WithdrawParams & { rows: ChainCoin[] }) => {
  const st = useStr();
  const { currency: initialCurrency, targetAddress = '', memo = '' } = params;
  const [selectedCurrency, setSelectedCurrency] = useState(() => initialCurrencyOf(rows, params));
  const coin = rows.find(({ currency }) => currency === selectedCurrency);
  const coinName = coin?.coinName;
  const navigation = useNavigation();
  const isToWallet = isToOwnWallet(params);
  // Stores coin and chain in the page's URL. After a reload, the address field restores its text, which belongs to this chain.
  // The URL never contains the address of the user's own wallet. So after a reload, the page accepts any address, and drops
  // `isFromTrelm`, with which its title would still be "To your wallet".
  useEffect(() => {
    if (coinName)
      navigation.setParams({
        coin: coinName,
        currency: selectedCurrency,
        isFromTrelm: isToWallet || undefined,
      } as object);
  }, [navigation, coinName, selectedCurrency, isToWallet]);
  const chooseAnother = () => chooseCoin(rows, (next) => setSelectedCurrency(openChainOf(rows, next)));
  if (!coin && rows.length)
    return (
      <EmptyComponent
        drawing="coins"
        // A saved or earlier address can belong to a chain that the exchange has removed.
        text={st(selectedCurrency ? 'wallet_refused_closed' : 'withdraw_coin_unknown')}
        buttonText={st('deposit_select_coin')}
        onPress={chooseAnother}
        style={{ paddingTop: 96 }}
      />
    );
  if (!coin) return <EmptyComponent text={st('withdraw_network_closed')} style={{ paddingTop: 96 }} />;
  // Users copy the address with its checksum. Without it, the address wouldn't equal the one that they have saved and trusted.
  const address =
    isToWallet && isEthereumAddress(targetAddress) ? checksumAddress(targetAddress) : targetAddress;
  // The user has selected another coin, as the chain of the address was removed.
  const isOtherChain = initialCurrency !== undefined && initialCurrency !== selectedCurrency;
  const initialDestination = (): Partial<Destination> => {
    if (params.isToUser) return { uid: '' };
    return isOtherChain ? {} : { address, memo };
  };
  return (
    <WithdrawalForm
      rows={rows}
      coin={coin}
      initialDestination={initialDestination()}
      isToWallet={isToWallet}
      onChooseCoin={(next) => setSelectedCurrency(openChainOf(rows, next))}
      onChooseChain={setSelectedCurrency}
    />
  );
};

const Content = (params: WithdrawParams) => {
  const coinsQuery = useLiveChainCoins();
  const { data: allRows } = coinsQuery;
  if (!allRows) return <PageLoadingOrError query={coinsQuery} />;
  const rows = isToOwnWallet(params)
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
