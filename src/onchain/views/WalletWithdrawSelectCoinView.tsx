/*
 * Lists the tokens that the wallet holds, with amount and value, and hands the pressed one to
 * `onSelectCoin`. The balances come from a paged request, and are narrowed down first by the
 * caller's `isOffered` and then by the typed text. An empty result is explained in two ways,
 * depending on whether the user has typed a search.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { only, usePagedList } from '@/component/list/usePagedList';
import { SortMethod } from '@/market/selection/sorting';
import { useAmountTexts } from '@/wallet/balances/accountCurrency';
import { useFigures } from '../amounts';
import { keptWords } from '../keptWords';
import { WalletAccountService } from '../requests';
import type { WalletBalance } from '../terms';
import { isFoundBy } from '../tokenSearch';
import { CoinSearchHeader } from './CoinSearchHeader';
import { TokenName } from './TokenName';

interface Props {
  /**
   * Gets the whole balance record, not just the address. Leaving this view is up to the caller.
   */
  onSelectCoin: (token: WalletBalance) => void;
  /** Leaves out what can't go where the user sends it. */
  isOffered?: (token: WalletBalance) => boolean;
}

/** Chooses one of the tokens that the wallet holds. */
export const WalletWithdrawSelectCoinView = ({ onSelectCoin, isOffered }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const figures = useFigures();
  const { valueText } = useAmountTexts();
  // Held here rather than in the header, because the list, the text for an empty list and the
  // stored searches need it too.
  const [text, setText] = useState('');
  // Requested by value in descending order, so the largest holdings come first. The typed text
  // isn't part of the request.
  const held = usePagedList(WalletAccountService.getAssetBalanceList('value', SortMethod.desc, false));
  // Without `isOffered`, each token passes the first check. With it, a token that isn't offered
  // stays hidden even if the search matches it.
  const list = only(held, (token) => (!isOffered || isOffered(token)) && isFoundBy(token, text));
  return (
    <View style={style.view}>
      <CoinSearchHeader
        hint={st('trade_wallet_coin_search')}
        text={text}
        onChange={setText}
        kept={keptWords.withdraw}
      />
      <PagedList
        list={list}
        none={
          text
            ? st('onchain_search_none')
            : {
                text: st('onchain_nothing_to_send'),
                buttonText: st('onchain_nothing_to_send_deposit'),
                // Offered only while the search is empty. That includes a wallet that does hold
                // tokens, if `isOffered` leaves out all of them.
                onPress: () => navigate('WalletDepositPage'),
              }
        }
        keyboardShouldPersistTaps="handled"
        keyExtractor={({ token_address }) => token_address}
        renderItem={({ item }) => (
          <TouchableOpacity
            onPress={() => {
              // Choosing a token doesn't cancel the search, so the text is stored here. This comes
              // before the callback, so that it is kept whatever the callback does, such as
              // leaving the page.
              keptWords.withdraw.add(text);
              onSelectCoin(item);
            }}
            style={style.row}
          >
            <TokenName token={item} />
            <View style={style.held}>
              <Text numberOfLines={1} style={style.amount}>
                {figures.amount(item.balance)}
              </Text>
              <Text numberOfLines={1} style={style.value}>
                {valueText(item.value)}
              </Text>
            </View>
          </TouchableOpacity>
        )}
      />
    </View>
  );
};

/**
 * Digits of equal width and alignment at the end keep the figures of different rows comparable.
 */
const styles = createStyles((t) => ({
  view: { flex: 1 },
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  held: { alignItems: 'flex-end', gap: 2 },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  value: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
