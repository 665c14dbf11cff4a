/*
 * Translates between the stored position, 'top' or 'bottom', and the left and right sides of a
 * general tab bar.
 */
import { useStr } from '@/base/texts/translate';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import type { AppPreferences } from '@/order/choices/appPreferences';

/**
 * Derived from the preference, so that `value` and `onChange` fit what is stored without a cast.
 */
type Position = AppPreferences['futuresChartsSettingPosition'];

interface Props {
  value: Position;
  onChange: (position: Position) => void;
}

/** Selects whether the intervals are above or below the chart of a futures pair. */
export const SettingPositionSwitch = ({ value, onChange }: Props) => {
  const st = useStr();
  // Left stands for 'top'. Any other value selects the right side.
  return (
    <SwitchTabBar
      leftTitle={st('sf_charts_setting_position_top')}
      rightTitle={st('sf_charts_setting_position_bottom')}
      value={value === 'top' ? SwitchTabItem.left : SwitchTabItem.right}
      onSelected={(side) => onChange(side === SwitchTabItem.left ? 'top' : 'bottom')}
      height={32}
      style={{ width: 140 }}
    />
  );
};
