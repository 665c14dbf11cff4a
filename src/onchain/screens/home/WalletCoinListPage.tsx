/*
 * Lists the wallet's tokens below the header it is given, with pills for the sorting. The order
 * isn't computed here: `sorting` goes into the request for the balances, and a tap on a pill leads
 * to a request with the new key and direction. The same state reaches the rows through
 * `CoinListContext`. Both must use one state, otherwise the rows would show a different figure
 * from the one that orders them.
 */
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { type ReactElement, useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { usePagedList } from '@/component/list/usePagedList';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SortMethod } from '@/market/selection/sorting';
import type { WalletBalance } from '@/onchain/records/ownWallet';
import { WALLET_FIXED_TOKEN_LIST } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { CoinListContext, CoinSortKey, DEFAULT_SORT_METHOD, nextSorting } from './coinSorting';
import { FundingHint } from './FundingHint';
import { useHomeList } from './useHomeList';
import { WalletCoinItem } from './WalletCoinItem';

const coins: ListKind<WalletBalance> = {
  // Symbol and name can't identify a row, because another contract can use the same ones.
  keyOf: ({ token_address }) => token_address,
  Row: WalletCoinItem,
};

/**
 * The `Record` type makes the compiler ask for a title when a key is added to `CoinSortKey`.
 */
const titles: Record<CoinSortKey, PlainMessageId> = {
  value: 'onchain_sort_value',
  price: 'word_price',
  pnl: 'onchain_sort_pnl',
  cost: 'onchain_sort_cost',
};

/**
 * `nextSorting` returns only the two directions; the entry for `unknown` completes the lookup for
 * the type of `method`.
 */
const arrows = { [SortMethod.asc]: '↑', [SortMethod.desc]: '↓', [SortMethod.unknown]: '' };

/** Whether the wallet contains only the tokens that are always listed, and none of them has a balance. */
export const isUnfunded = (balances: readonly WalletBalance[]): boolean =>
  balances.every(
    ({ token_address, balance }) => WALLET_FIXED_TOKEN_LIST.includes(token_address) && Number(balance) === 0,
  );

/** Tokens in the user's wallet. */
export const WalletCoinListPage = ({ header }: { header: ReactElement }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Starts with the highest value. Tapping the price twice gives price descending, then ascending.
  // The choice is lost when the user switches to the history, since that unmounts this component.
  const [sorting, setSorting] = useState(DEFAULT_SORT_METHOD);
  // Refreshing the list also reloads the balance in `header`.
  const list = useHomeList(
    usePagedList(WalletAccountService.getAssetBalanceList(sorting.key, sorting.method)),
  );
  // Must be checked before `isUnfunded` is called: `every` is true for an empty array, so a loaded
  // list without tokens counts as unfunded, while a list that is still loading must not show the
  // hint. A fixed token with the balance "0" keeps the hint, and one with "2" removes it.
  const { listData } = list;
  return (
    // The rows display the value by which the list is sorted.
    <CoinListContext value={sorting}>
      <WalletList
        kind={coins}
        list={list}
        emptyState={st('onchain_tokens_none')}
        header={
          <>
            {header}
            {listData && isUnfunded(listData) && <FundingHint />}
            <View style={style.tools}>
              <ChoicePills
                choices={Object.values(CoinSortKey).map((key) => ({
                  key,
                  title:
                    key === sorting.key ? `${st(titles[key])} ${arrows[sorting.method]}` : st(titles[key]),
                }))}
                chosen={sorting.key}
                onChoose={(key) => setSorting(nextSorting(sorting, key))}
                style={style.sorting}
              />
              <TouchableOpacity onPress={() => navigate('WalletCoinManagementPage')} style={style.manage}>
                <SlidersHorizontal size={14} color={secondary} />
                <Text style={style.manageText}>{st('trade_wallet_custom_coin')}</Text>
              </TouchableOpacity>
            </View>
          </>
        }
      />
    </CoinListContext>
  );
};

const styles = createStyles((t) => ({
  tools: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingEnd: 16 },
  sorting: { flex: 1 },
  // As high as the pills, which have a margin at the top.
  manage: { minHeight: 44, marginTop: 8, flexDirection: 'row', alignItems: 'center', gap: 4 },
  manageText: { ...font.label, color: t.secondary },
}));
