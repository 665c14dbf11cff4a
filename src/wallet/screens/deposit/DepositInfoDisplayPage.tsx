import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoiceField } from '@/component/form/ChoiceField';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { appSheet } from '@/component/sheet/appSheet';
import { useQuery } from '@/network/query/useQuery';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { chainCoins, useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { useDWWebsocket } from '@/wallet/history/records';
import type { WalletTransaction } from '@/wallet/history/transaction';
import { useEnableTravelRule } from '@/wallet/travelRule/travelRule';
import { ChainSheet } from '@/wallet/views/ChainSheet';
import { ChosenCoin } from '@/wallet/views/ChosenCoin';
import { DWCoinAlertInfo } from '@/wallet/views/DwCoinAlertView';
import { AddressCard } from './AddressCard';
import { LatestDeposit, PendingDeposits } from './depositCards';
import { DepositFrame } from './DepositFrame';
import { DepositInfoRows } from './DepositInfoRows';
import { TravelRuleSection } from './TravelRuleSection';

interface Props {
  /** The coin on each of its chains. `currency` identifies one of these, such as "USDT_TRC20". */
  chains: ChainCoin[];
  /** Deposit that the page shows below this content, so that it isn't repeated here. */
  displayedBelow?: WalletTransaction;
}

const CoinDeposit = ({ chains, displayedBelow }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const { bottom } = useSafeAreaInsets();
  const hasTravelRule = useEnableTravelRule();
  // The chain is kept once it was shown: if it closes, the page must not switch to the address of another one.
  const [selectedCurrency, setSelectedCurrency] = useState(
    () => (chains.find(({ deposit_enabled }) => deposit_enabled) ?? chains[0])?.currency,
  );
  // `undefined` if the exchange has removed the chain since. The user then has to select another one.
  const coin = chains.find(({ currency }) => currency === selectedCurrency);
  const [firstChain] = chains;

  const chooseCoin = () =>
    navigate('Deposit', {
      changeCoin: (currentCoinName) => navigation.setParams({ currentCoinName } as object),
    });
  if (!firstChain)
    return (
      <EmptyComponent
        drawing="coins"
        text={st('deposit_coin_unknown')}
        buttonText={st('deposit_select_coin')}
        onPress={chooseCoin}
        style={{ paddingTop: 96 }}
      />
    );
  const chooseChain = () =>
    appSheet.push({
      content: (
        <ChainSheet
          title={st('deposit_network')}
          text={st('deposit_network_text')}
          chains={chains}
          chosen={coin?.currency}
          isOpen={({ deposit_enabled }) => deposit_enabled}
          noteOf={({ deposit_enabled, tradeConfirmation }) =>
            deposit_enabled ? st('deposit_blocks', { count: tradeConfirmation }) : st('deposit_closed')
          }
          onChoose={setSelectedCurrency}
        />
      ),
    });
  return (
    <ScrollView contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
      <View style={style.coin}>
        <ChosenCoin coin={coin ?? firstChain} onPress={chooseCoin} />
      </View>
      <ChoiceField label={st('deposit_network')} value={coin?.protocolDisplay} onPress={chooseChain} />
      <DWCoinAlertInfo type="deposit" coinInfo={coin} />
      {coin && <AddressCard coin={coin} />}
      <PendingDeposits chains={chains} excludedId={displayedBelow?.id} />
      {coin && <DepositInfoRows coin={coin} />}
      {hasTravelRule && <TravelRuleSection coin={firstChain.coinName} />}
    </ScrollView>
  );
};

const Content = ({ coinName }: { coinName: string }) => {
  const coinsQuery = useLiveChainCoins();
  const { data: rows } = coinsQuery;
  const latest = useDWWebsocket('deposit');
  if (rows)
    return (
      <>
        <CoinDeposit
          key={coinName}
          chains={rows.filter((row) => row.coinName === coinName)}
          displayedBelow={latest}
        />
        <LatestDeposit rows={rows} latest={latest} />
      </>
    );
  return <PageLoadingOrError query={coinsQuery} />;
};

/** Shows the address for deposits of a coin on the selected chain, the pending deposits, and the latest one. */
export default function DepositInfoDisplayPage() {
  const st = useStr();
  const { currentCoinName = 'USDT' } = useParams('DepositInfoDisplayPage') ?? {};
  // The coin can come from a link, so its name is shown only if it exists.
  const isCoin = useQuery(chainCoins).data?.some(({ coinName }) => coinName === currentCoinName);
  return (
    <DepositFrame title={isCoin ? st('deposit_title', { coin: currentCoinName }) : ''} hasSupport>
      <Content coinName={currentCoinName} />
    </DepositFrame>
  );
}

const styles = createStyles(() => ({
  content: { paddingHorizontal: 16 },
  coin: { marginBottom: 12 },
}));
