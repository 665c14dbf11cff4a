import type { DefaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import type { Interval } from '@/market/chart/Interval';

export type Slot = keyof DefaultAreaSetting;

const isSlot = (name: string, tabs: DefaultAreaSetting): name is Slot => name in tabs;

/** The slot in which an interval stands. */
export const slotOf = (tabs: DefaultAreaSetting, interval: Interval): Slot | undefined =>
  Object.keys(tabs).find((name): name is Slot => isSlot(name, tabs) && tabs[name] === interval);

/** Puts an interval into a slot. One that has a tab already changes places, so that no interval has two. */
export const placeInterval = (
  tabs: DefaultAreaSetting,
  slot: Slot,
  interval: Interval,
): DefaultAreaSetting => {
  const former = slotOf(tabs, interval);
  return { ...tabs, ...(former && { [former]: tabs[slot] }), [slot]: interval };
};
