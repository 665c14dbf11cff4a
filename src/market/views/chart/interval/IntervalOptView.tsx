/*
 * Shows the line chart and the candle intervals in a sheet, in rows of four, with an optional link
 * to the selection of tabs. A choice is first reported to analytics and then handed to the caller.
 * Nothing here closes the sheet, so the callbacks must do that.
 */
import { DataReportTool } from '@/base/report/DataReportTool';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkRow } from '@/component/row/LinkRow';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { Interval } from '@/market/chart/Interval';
import { candleIntervals } from '@/market/chart/intervals';
import { chunkArray } from '@/network/values';
import { IntervalGrid } from './IntervalGrid';

// `Interval.time` is the line chart.
const rows = chunkArray([Interval.time, ...candleIntervals], 4);

interface Props {
  /** Where the sheet was opened, for analytics. */
  from: string;
  /** Offers to select the tabs above charts. */
  canChangeDefault: boolean;
  interval: Interval;
  onItemSelected: (interval: Interval) => void;
  /**
   * Called by the link, so it's unused if `canChangeDefault` is false.
   */
  onChangeDefault: () => void;
}

/** Content of the sheet with all intervals. */
export const IntervalOptView = ({
  from,
  canChangeDefault,
  interval,
  onItemSelected,
  onChangeDefault,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Also runs if the user presses the current interval again, which is then reported like any
  // other choice.
  const select = (chosen: Interval) => {
    DataReportTool.report('kline_interval_selected', { from, interval: chosen });
    onItemSelected(chosen);
  };
  return (
    <SheetFrame title={st('kline_intervals')} contentContainerStyle={style.content}>
      <IntervalGrid rows={rows} selected={interval} onSelect={select} gap={8} />
      {canChangeDefault && <LinkRow role="button" text={st('kline_change_tabs')} onPress={onChangeDefault} />}
    </SheetFrame>
  );
};

const styles = createStyles(() => ({
  content: { paddingHorizontal: 16, gap: 16 },
}));
