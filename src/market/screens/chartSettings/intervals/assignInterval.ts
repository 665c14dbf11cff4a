import type { DefaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import type { Interval } from '@/market/chart/Interval';

/** One of the interval tabs above charts. */
export type IntervalSlot = keyof DefaultAreaSetting;

const isSlot = (name: string, tabs: DefaultAreaSetting): name is IntervalSlot => name in tabs;

/** Finds the slot of an interval. Undefined if no tab shows it. */
export const intervalSlotOf = (tabs: DefaultAreaSetting, interval: Interval): IntervalSlot | undefined =>
  Object.keys(tabs).find((name): name is IntervalSlot => isSlot(name, tabs) && tabs[name] === interval);

/** Puts an interval into a slot. If another slot contains it, the two are swapped. */
export const assignInterval = (
  tabs: DefaultAreaSetting,
  slot: IntervalSlot,
  interval: Interval,
): DefaultAreaSetting => {
  const previousSlot = intervalSlotOf(tabs, interval);
  return { ...tabs, ...(previousSlot && { [previousSlot]: tabs[slot] }), [slot]: interval };
};
