/*
 * Shows a grid's trades in a sheet, with the same list that the page of published records uses,
 * and leaves closing to the caller through `onDone`.
 */
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { GridTransactionDetail } from '@/bot/screens/detail/records/GridTransactionDetail';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** All trades of a grid. */
const AllTrades = ({ bot, onDone }: Pick<TabProps, 'bot'> & { onDone: () => void }) => {
  const st = useStr();
  // `isVisible` is constantly true here, whereas `PublishedRecordsPage` passes on whether its page
  // is active.
  return (
    <SheetFrame isFixed title={st('word_trades')} onClose={onDone}>
      <View style={styles.list}>
        <GridTransactionDetail bot={bot} isVisible />
      </View>
    </SheetFrame>
  );
};
export default AllTrades;

// The rows have their own padding.
const styles = StyleSheet.create({ list: { flex: 1, marginHorizontal: -16 } });
