/*
 * Shows a table of withdrawal fees with one row per coin and chain. The rows are requested when
 * the page opens, sorted by displayed name and currency code, and drawn by a list that relies on a
 * fixed row height. Without any rows, the list shows a retry that refreshes the coin query.
 */
import { FlatList, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { PageHeader } from '@/component/page/PageHeader';
import { queries } from '@/network/query/queries';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { chainCoins, useDWCoins } from '@/wallet/coins/chainCoins';

/**
 * Shared by the row style and `getItemLayout`, which must agree, or the list would place rows at
 * wrong offsets. Row 10 starts at 60 * 10 = 600. The column titles are outside the list, so they
 * don't add to this.
 */
const rowHeight = 60;

const WithdrawFeeItem = ({ row }: { row: ChainCoin }) => {
  const style = useStyle(styles);
  const num = useNum();
  // `fee` can be `undefined`, which is shown as "--", so that an unknown fee doesn't look like a
  // free withdrawal.
  const { coinName, display_name, protocolDisplay, fee } = row;
  return (
    <View style={style.row}>
      <IconCoinMarket target={coinName} size={24} />
      <View style={style.names}>
        <Text numberOfLines={1} style={style.name}>
          {display_name}
        </Text>
        <Text numberOfLines={1} style={style.small}>
          {protocolDisplay}
        </Text>
      </View>
      <Text style={style.fee}>{fee === undefined ? '--' : num(fee, { coin: display_name })}</Text>
    </View>
  );
};

/** Sorts by coin, then by network: `currency` is a code such as "USDT_TRC20". */
const sortKeyOf = ({ display_name, currency }: ChainCoin) => `${display_name}/${currency}`;

/** Withdrawal fees of all coins by chain. */
export default function WithdrawFeePage() {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  // Orders names by the rules of the user's language; plain string comparison would put "a" after
  // "Z". `compare` can be taken out of its collator, as it is a bound function.
  const { compare } = new Intl.Collator(useLocale());
  // `enableCache: false` requests the current fees each time the page opens.
  const [rows, isLoading] = useDWCoins({ enableCache: false });
  // `toSorted` makes a copy, so the array from `useDWCoins` keeps its order; `sort` would change
  // it in place. Within a coin the code decides: "USDT/USDT_ERC20" comes before "USDT/USDT_TRC20".
  const sorted = rows?.toSorted((a, b) => compare(sortKeyOf(a), sortKeyOf(b)));
  // Rows that are already there stay visible during a reload, as the loading view also requires
  // `sorted` to be missing.
  return (
    <View style={style.page}>
      <PageHeader title={st('withdraw_fees')} />
      <View style={style.header}>
        <Text style={style.small}>{st('withdraw_fee_coin')}</Text>
        <Text style={style.small}>{st('word_fee')}</Text>
      </View>
      {isLoading && !sorted ? (
        <LoadingView />
      ) : (
        <FlatList
          data={sorted}
          keyExtractor={({ coinName, currency }) => `${coinName}/${currency}`}
          renderItem={({ item }) => <WithdrawFeeItem row={item} />}
          // Fixed row heights need no measuring.
          getItemLayout={(_, index) => ({ length: rowHeight, offset: rowHeight * index, index })}
          contentContainerStyle={{ paddingBottom: bottom }}
          ListEmptyComponent={
            <InlineRetry
              text={st('withdraw_fee_search_empty')}
              onRetry={() => void queries.refresh(chainCoins.key)}
              style={{ paddingTop: 96 }}
            />
          }
        />
      )}
    </View>
  );
}

/**
 * `minWidth: 0` lets the names become narrower than their text, so that a long one is cut instead
 * of pushing the fee aside. Tabular digits have equal widths, which keeps the fees aligned.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  header: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  row: { height: rowHeight, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  names: { flex: 1, minWidth: 0 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  small: { ...font.label, color: t.secondary },
  fee: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
