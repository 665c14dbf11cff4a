import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { RecordCard } from '@/component/list/RecordCard';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { type EndedPosition, usePositionHistory } from '../../records/positionRecords';
import { SignedMoney } from '../pieces/SignedMoney';
import { useSymbolName } from '../pieces/useSymbolName';
import { Note, Tip } from './RecordNotes';

const PositionRecord = ({ data }: { data: EndedPosition }) => {
  const st = useStr();
  const { quote } = useSymbolWithDefault(data.symbol);
  const name = useSymbolName(data.symbol);
  const side = st(data.position_side === 'LONG' ? 'tag_position_long' : 'tag_position_short');
  const end = st(data.isTakeover ? 'position_flag_takeover' : 'history_closed');
  return (
    <TouchableOpacity
      onPress={() => navigate('HistoryPositionOrders', { position_id: data.position_id, order: data })}
    >
      <RecordCard
        title={name}
        time={data.updated_time}
        value={<SignedMoney amount={data.realized_pnl ?? '0'} coin={quote} />}
      >
        <Note text={`${side} · ${end}`} />
      </RecordCard>
    </TouchableOpacity>
  );
};

/** The positions that have ended. */
export const PositionRecordList = () => (
  <PagedList
    list={usePositionHistory()}
    keyExtractor={({ position_id }) => position_id}
    renderItem={({ item }) => <PositionRecord data={item} />}
    none={useStr()('history_none')}
    header={
      <>
        <Tip id="history_before_fees_tip" />
        <Tip id="history_position_no_summary_tip" />
      </>
    }
  />
);
