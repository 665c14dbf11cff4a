import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { useEndedCashflows, usePositionHistory } from '../../records/positionRecords';
import { HistoryPositionCard } from './HistoryPositionCard';
import { Tip } from './RecordNotes';

/** The positions that have ended. */
export const PositionRecordList = () => {
  const list = usePositionHistory();
  const flows = useEndedCashflows(list.listData);
  return (
    <PagedList
      list={list}
      keyExtractor={({ position_id }) => position_id}
      renderItem={({ item }) => (
        <View style={{ paddingHorizontal: 16 }}>
          <HistoryPositionCard data={item} cashflows={flows?.[item.position_id]} />
        </View>
      )}
      none={useStr()('history_none')}
      header={<Tip id="history_position_no_summary_tip" />}
    />
  );
};
