/*
 * Shows one adjustment of a futures grid as a card, with a title from its type and rows from
 * `adjustRecordRows`. For a hedge, the title also names the side that changed.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { adjustRecordRows } from '@/bot/futuresGrid/records/adjustmentRows';
import type { AdjustRecord } from '@/bot/futuresGrid/records/adjustments';
import { AdjustParamsType } from '@/bot/futuresGrid/terms';
import { type RecordProps, recordRow } from '@/bot/screens/detail/records/RecordList';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';

/** Effect of one change on the balance and position of a grid. */
export const PositionRecordItem = recordRow(({ bot, record }: RecordProps<AdjustRecord>) => {
  const st = useStr();
  const num = useNum();
  // `Partial` makes a lookup possibly `undefined`, so the compiler accepts the fallback below as
  // necessary.
  const titles: Partial<Record<string, string>> = {
    [AdjustParamsType.open]: st('fund_records_open'),
    [AdjustParamsType.close]: st('fund_records_close'),
    [AdjustParamsType.adjust_params]: st('fund_records_adjust'),
    [AdjustParamsType.invest_in_trigger]: st('fund_records_trigger'),
    [AdjustParamsType.partial_liquidation]: st('fund_records_reduce'),
  };
  // A type without a text is shown by its raw name, so the card still has a title.
  const title = titles[record.type] ?? record.type;
  // The changes of both grids of a hedge are in one list.
  const side = hedgeSides.find((hedgeSide) => hedgeSide === record.trend);
  // Both conditions are needed: a record can name a side although the bot isn't a hedge, and its
  // title then stays without the prefix.
  const isHedge = side && bot.exchangeGridV4FuturesHedgeGridOrder !== undefined;
  return (
    <RecordCard title={isHedge ? `${st(hedgeSideNames[side])} · ${title}` : title} time={record.create_time}>
      <ParamsList data={adjustRecordRows(bot, record, num)} />
    </RecordCard>
  );
});
