/*
 * Lists the tokens with a balance in the user's wallet, narrowed by a search text and by what the
 * recipient accepts, and reports the pressed one to the caller. The search text is the only state
 * kept here. Each change of it filters the paged balances again, and the caller decides where a
 * choice leads.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { filterPages, usePagedList } from '@/component/list/usePagedList';
import { useWalletFormatters } from '@/onchain/amounts';
import { nonZeroBalances } from '@/onchain/ownWallet';
import type { WalletBalance } from '@/onchain/records/ownWallet';
import { searchHistories } from '@/onchain/search/searchHistories';
import { matchesToken } from '@/onchain/search/tokenSearch';
import { CoinSearchHeader } from '@/onchain/views/CoinSearchHeader';
import { TokenName } from '@/onchain/views/token/TokenName';
import { RowFigures, TokenRow } from '@/onchain/views/token/TokenRow';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

interface Props {
  onSelectCoin: (token: WalletBalance) => void;
  /** Whether the recipient accepts a token. All tokens are offered by default. */
  isOffered?: (token: WalletBalance) => boolean;
}

/** Selects a token in the user's wallet. */
export const WalletWithdrawSelectCoinView = ({ onSelectCoin, isOffered }: Props) => {
  const st = useStr();
  const format = useWalletFormatters();
  const { valueText } = useAmountFormatters();
  const [text, setText] = useState('');
  const balances = usePagedList(nonZeroBalances());
  // Both conditions must hold. A token that the recipient refuses stays hidden even if the search
  // names it exactly, and without `isOffered` the search alone decides.
  const list = filterPages(
    balances,
    (token) => (!isOffered || isOffered(token)) && matchesToken(token, text),
  );
  return (
    <View style={{ flex: 1 }}>
      <CoinSearchHeader
        hint={st('trade_wallet_coin_search')}
        text={text}
        onChange={setText}
        searches={searchHistories.withdraw}
      />
      <PagedList
        list={list}
        emptyState={
          text
            ? st('onchain_search_none')
            : {
                text: st('onchain_nothing_to_send'),
                buttonText: st('word_deposit'),
                // Offered only without a search text: an empty result of a search says nothing
                // about whether the wallet has tokens to send.
                onPress: () => navigate('WalletDepositPage'),
              }
        }
        keyboardShouldPersistTaps="handled"
        keyExtractor={({ token_address }) => token_address}
        renderItem={({ item }) => (
          <TokenRow
            onPress={() => {
              // Recorded when a token is chosen, so the partial texts on the way to a result are
              // not each added here.
              searchHistories.withdraw.add(text);
              onSelectCoin(item);
            }}
          >
            <TokenName token={item} />
            <RowFigures detail={valueText(item.value)}>{format.roughly(item.balance)}</RowFigures>
          </TokenRow>
        )}
      />
    </View>
  );
};
