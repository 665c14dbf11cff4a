import type { DefaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import type { Interval } from '@/market/chart/Interval';

export type Slot = keyof DefaultAreaSetting;

const isSlot = (name: string, tabs: DefaultAreaSetting): name is Slot => name in tabs;

/** Finds the slot of an interval. */
export const slotOf = (tabs: DefaultAreaSetting, interval: Interval): Slot | undefined =>
  Object.keys(tabs).find((name): name is Slot => isSlot(name, tabs) && tabs[name] === interval);

/** Puts an interval into a slot. If another slot contains it, the two are swapped. */
export const assignInterval = (
  tabs: DefaultAreaSetting,
  slot: Slot,
  interval: Interval,
): DefaultAreaSetting => {
  const previousSlot = slotOf(tabs, interval);
  return { ...tabs, ...(previousSlot && { [previousSlot]: tabs[slot] }), [slot]: interval };
};
