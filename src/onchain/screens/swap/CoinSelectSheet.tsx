/*
 * Lists tokens to choose from in two sections, the user's own first and then the search results,
 * both driven by one search text. The wallet's tokens are filtered on the device, while
 * `useTokenSearch` supplies the others; tokens already listed in the first section are removed
 * from the second. Loading, error and empty states are derived from both sources together, so the
 * rows of one can be shown while the other is still loading or has failed. A press on a row ends
 * in `choose`, which closes the sheet and reports the token.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SearchField } from '@/component/form/SearchField';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { useAllPages, usePagedList } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SheetTitle } from '@/component/sheet/SheetTitle';
import { useWalletFormatters } from '@/onchain/amounts';
import { nonZeroBalances } from '@/onchain/ownWallet';
import type { WalletBalance } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';
import { matchesToken, useTokenSearch } from '@/onchain/search/tokenSearch';
import { Change } from '@/onchain/views/Change';
import { TokenName } from '@/onchain/views/token/TokenName';
import { RowFigures, TokenRow } from '@/onchain/views/token/TokenRow';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import type { Direction } from './CoinCard';

interface ItemProps {
  token: WalletToken;
  /** The user's balance of the token, if any. */
  inWallet?: WalletBalance;
  onPress: () => void;
}

/** Shows the balance of a token in the wallet, or else its price and `price_24h`, the price change within a day in percent. */
const CoinSelectItem = ({ token, inWallet, onPress }: ItemProps) => {
  const format = useWalletFormatters();
  // Only figures of the user's wallet go through these formatters. The price and its change are
  // the same for everyone, so they are shown without `hide`.
  const { valueText, hide } = useAmountFormatters();
  return (
    <TokenRow onPress={onPress}>
      <TokenName token={token} />
      <RowFigures detail={inWallet ? valueText(inWallet.value) : <Change percent={token.price_24h} />}>
        {inWallet ? hide(format.roughly(inWallet.balance)) : format.price(token.price)}
      </RowFigures>
    </TokenRow>
  );
};

interface Props {
  direction: Direction;
  onCoinSelected: (token: WalletToken) => void;
  /**
   * Called on closing without a choice too, so it doesn't mean that a token was selected.
   */
  onDone: () => void;
}

/** Selects a token for a swap: from the wallet, from popular ones, or by name or contract. */
export default function CoinSelectSheet({ direction, onCoinSelected, onDone }: Props) {
  const st = useStr();
  const style = useStyle(styles);
  const [text, setText] = useState('');
  const [isSearching, setSearching] = useState(false);
  // All pages are needed because the filter below runs on the loaded tokens: one on a page not yet
  // loaded could appear only among the other tokens, without its balance.
  const walletTokens = useAllPages(usePagedList(nonZeroBalances()));
  // Without a text, popular tokens.
  const searchResult = useTokenSearch(text);
  const ownTokens = (walletTokens.listData ?? []).filter((token) => matchesToken(token, text));
  // Built from the filtered tokens, so a token is dropped below only if its row with the balance
  // is visible. If the wallet section shows A and B and the search returns B and C, only C is left
  // for the second section.
  const listedAddresses = new Set(ownTokens.map(({ token_address }) => token_address));
  const otherTokens = (searchResult.data ?? []).filter(
    ({ token_address }) => !listedAddresses.has(token_address),
  );
  // The wallet counts as loading only until it has a list; a later refresh keeps the rows and
  // shows no placeholders.
  const isWaiting = searchResult.isWaiting || (!walletTokens.listData && walletTokens.refreshing);
  // An error of the search comes first. One of the wallet matters only without a list, so a failed
  // refresh doesn't put an error below usable rows.
  const error = searchResult.error ?? (walletTokens.listData ? undefined : walletTokens.error);
  const choose = (token: WalletToken) => {
    // Runs before the token is reported, so anything `onCoinSelected` opens comes after the
    // request to close this sheet.
    onDone();
    onCoinSelected(token);
  };
  // Reloads both sources, since `error` holds only one of them even if both have failed.
  const retry = () => {
    walletTokens.refresh();
    void searchResult.refetch();
  };
  return (
    <SheetFrame
      title={
        <View>
          <SheetTitle
            title={st(direction === 'From' ? 'onchain_swap_choose_paid' : 'onchain_swap_choose_bought')}
            onClose={onDone}
          />
          <SearchField
            hint={st('trade_wallet_coin_search')}
            text={text}
            onChange={setText}
            isOpen={isSearching}
            onOpen={() => setSearching(true)}
            onCancel={() => {
              // The text must be cleared as well, or the lists would stay filtered by a search
              // whose field is closed.
              setText('');
              setSearching(false);
            }}
          />
        </View>
      }
      contentContainerStyle={style.content}
    >
      {ownTokens.length > 0 && <Text style={style.section}>{st('onchain_swap_yours')}</Text>}
      {ownTokens.map((token) => (
        <CoinSelectItem
          key={token.token_address}
          token={token}
          inWallet={token}
          onPress={() => choose(token)}
        />
      ))}
      {otherTokens.length > 0 && (
        <Text style={style.section}>{st(text ? 'onchain_swap_found' : 'onchain_swap_popular')}</Text>
      )}
      {otherTokens.map((token) => (
        <CoinSelectItem key={token.token_address} token={token} onPress={() => choose(token)} />
      ))}
      {isWaiting && otherTokens.length === 0 && <SkeletonRows count={ownTokens.length ? 3 : 6} />}
      {!isWaiting && Boolean(error) && <InlineRetry showImage={false} error={error} onRetry={retry} />}
      {!isWaiting && !error && ownTokens.length + otherTokens.length === 0 && (
        <EmptyComponent drawing="search" text={st('onchain_search_none')} />
      )}
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  content: { paddingBottom: 24 },
  section: { paddingHorizontal: 16, paddingTop: 16, ...font.label, color: t.secondary },
}));
