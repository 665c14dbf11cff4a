import { useStr } from '@/base/texts/translate';
import type { DefaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import type { Interval } from '@/market/chart/Interval';
import { intervalToDisplayName } from '@/market/chart/intervalToDisplayName';

export interface MoreButtonProps {
  interval: Interval;
  defaultAreaSetting: DefaultAreaSetting;
  selectedColor: string;
  unselectedColor: string;
  disableUnderline?: boolean;
}

/** Text and style of the button for further intervals, beside the five tabs. It shows the current interval if that has no tab. */
export const useMoreButton = (props: MoreButtonProps) => {
  const { interval, defaultAreaSetting, selectedColor, unselectedColor, disableUnderline = false } = props;
  const st = useStr();
  const { default1, default2, default3, default4, default5 } = defaultAreaSetting;
  const hasTab = [default1, default2, default3, default4, default5].includes(interval);
  return {
    text: hasTab ? st('trading_view_interval_tab_more') : intervalToDisplayName(interval, st),
    color: hasTab ? unselectedColor : selectedColor,
    fontWeight: hasTab ? ('400' as const) : ('600' as const),
    isUnderlined: !hasTab && !disableUnderline,
  };
};
