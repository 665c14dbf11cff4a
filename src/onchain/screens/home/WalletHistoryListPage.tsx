import type { ReactElement } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { usePagedList } from '@/component/list/usePagedList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { WalletAccountService } from '@/onchain/requests';
import { type ListKind, WalletList } from '@/onchain/screens/lists/WalletList';
import { WalletHistoryItem } from '@/onchain/views/history/WalletHistoryItem';
import { useHomeList } from './useHomeList';

/** A transaction, below the date if it is the first one of its day. Transactions without a time have no date. */
const DatedRow = ({ item, previousItem }: { item: HistoryRecord; previousItem?: HistoryRecord }) => {
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const day = year_day(item.create_time);
  return (
    <View>
      {item.create_time > 0 && day !== (previousItem && year_day(previousItem.create_time)) && (
        <Text role="heading" style={style.day}>
          {day}
        </Text>
      )}
      <WalletHistoryItem record={item} />
    </View>
  );
};

const history: ListKind<HistoryRecord> = {
  keyOf: ({ tx_id }) => tx_id,
  Row: DatedRow,
};

/** All transactions of the wallet, latest first. */
export const WalletHistoryListPage = ({ header }: { header: ReactElement }) => (
  <WalletList
    kind={history}
    // Refreshing the list also reloads the balance in the header.
    list={useHomeList(usePagedList(WalletAccountService.getAssetHistoryList()))}
    header={header}
  />
);

const styles = createStyles((t) => ({
  day: {
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: 4,
    ...font.label,
    fontWeight: '600',
    color: t.secondary,
  },
}));
