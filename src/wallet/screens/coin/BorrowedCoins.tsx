/*
 * Lists the coins that the user owes, below a heading and an explanation, and renders nothing
 * without debts. Each row is cut down to its coin and debt before the amounts are combined with
 * prices, so that the result is drawn by the same row component as ordinary balances.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type CoinRow, MainGroupTypeEnum, type Prices } from '@/wallet/balances/balanceRecords';
import { combineAccountBalances } from '@/wallet/balances/displayRows';
import { HoldingRow } from '@/wallet/screens/assets/HoldingRow';

/** Debts of the user. They are already deducted from the coins' balances. */
export const BorrowedCoins = ({ rows, prices }: { rows: readonly CoinRow[]; prices: Prices }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Rows without a balance show the debt alone, as a negative amount.
  const debtRows = rows.filter(({ debts }) => Number(debts)).map(({ coin, debts }) => ({ coin, debts }));
  // The filter keeps a row only if its debt is a number other than zero: "0" gives 0 and undefined
  // gives NaN, and both are dropped.
  if (!debtRows.length) return null;
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {st('borrowed_assets')}
      </Text>
      <Text style={style.text}>{st('borrowed_assets_desc')}</Text>
      {combineAccountBalances(prices, debtRows).map((row) => (
        <HoldingRow key={row.coin} group={MainGroupTypeEnum.spot} row={row} />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  section: { marginTop: 24 },
  title: { paddingHorizontal: 16, ...font.large, fontWeight: '600', color: t.accent },
  text: { paddingHorizontal: 16, marginVertical: 4, ...font.label, color: t.secondary },
}));
