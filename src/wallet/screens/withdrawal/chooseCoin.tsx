import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetTitle } from '@/component/sheet/SheetTitle';
import { oneRowPerCoin } from '@/wallet/coins/chainCoins';
import { dataLetterSort } from '@/wallet/coins/letterSections';
import { CoinRow } from '@/wallet/screens/deposit/CoinRow';
import type { WalletCoin } from '@/wallet/terms';
import { SearchableLetterList } from '@/wallet/views/SearchableLetterList';
import { useDWCoinsBalance } from '@/wallet/withdrawal/withdrawable';
import { useAmountTexts } from '@/wallet/worth/accountCurrency';

interface Props {
  rows: readonly WalletCoin[];
  onChoose: (coin: string) => void;
}

/** All coins, with what the user has of each. */
const CoinChoice = ({ rows, onChoose }: Props) => {
  const st = useStr();
  const { balanceText } = useAmountTexts();
  const [, balances] = useDWCoinsBalance();
  const held = new Map(balances?.map(({ base, available }) => [base, balanceText(available, base)]));
  const [sections] = dataLetterSort(oneRowPerCoin(rows), 'display_name');
  return (
    <View style={{ flex: 1 }}>
      <SheetTitle title={st('deposit_select_coin')} />
      <SearchableLetterList
        sections={sections}
        wordsOf={({ display_name, coinName, fullName }) => [display_name, coinName, fullName]}
        hint={st('deposit_search')}
        noneText={st('deposit_search_none')}
        renderRow={(row) => (
          <CoinRow item={row} state={held.get(row.coinName)} onPress={() => onChoose(row.coinName)} />
        )}
      />
    </View>
  );
};

/** Lets the user choose a coin. */
export const chooseCoin = (rows: readonly WalletCoin[], onChoose: Props['onChoose']) =>
  appSheet.push({
    snapPoints: ['90%'],
    content: (
      <CoinChoice
        rows={rows}
        onChoose={(coin) => {
          appSheet.dismissAll();
          onChoose(coin);
        }}
      />
    ),
  });
