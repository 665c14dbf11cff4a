import { useTranslators } from '@/base/texts/numbers';
import { type AdjustRecord, adjustRecordRows } from '@/bot/futuresGrid/records/adjustments';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { RecordCard } from '@/component/list/RecordCard';
import { type RecordProps, recordRow } from '../RecordList';
import { ParamsList } from '@/component/list/ParamsList';

/** What one change has done to a grid's money and position. */
export const PositionRecordItem = recordRow(({ bot, record }: RecordProps<AdjustRecord>) => {
  const { $st, $num } = useTranslators();
  const titles: Partial<Record<string, string>> = {
    [AdjustParamsType.open]: $st('fund_records_open'),
    [AdjustParamsType.close]: $st('fund_records_close'),
    [AdjustParamsType.adjust_params]: $st('fund_records_adjust'),
    [AdjustParamsType.invest_in_trigger]: $st('fund_records_trigger'),
    [AdjustParamsType.partial_liquidation]: $st('fund_records_reduce'),
  };
  return (
    <RecordCard title={titles[record.type] ?? record.type} time={record.create_time}>
      <ParamsList data={adjustRecordRows(bot, record, $num)} />
    </RecordCard>
  );
});
