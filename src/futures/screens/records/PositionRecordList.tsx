/*
 * Shows the history of closed positions as a paged list below a tip.
 */
import { View } from 'react-native';
import { PagedList } from '@/component/list/PagedList';
import { usePositionHistory } from '@/futures/records/endedPositions';
import { EndedPositionRow } from './EndedPositionRow';
import { Tip } from './recordNotes';

/** Lists closed positions. */
export const PositionRecordList = () => {
  // Kept in a variable because each row needs the whole loaded list besides its own position, not
  // just PagedList.
  const list = usePositionHistory();
  return (
    <PagedList
      list={list}
      keyExtractor={({ position_id }) => position_id}
      renderItem={({ item }) => (
        <View style={{ paddingHorizontal: 16 }}>
          <EndedPositionRow data={item} allPositions={list.listData ?? []} />
        </View>
      )}
      header={<Tip id="history_position_no_summary_tip" />}
    />
  );
};
