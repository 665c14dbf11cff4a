/*
 * Edits which interval each of the five slots holds. The page's own state is only the selected
 * slot; the intervals come from the `defaultAreaSetting` slice. A choice in the panel goes through
 * `assignInterval`, which returns a complete new setting, and then to `changeDefaultAreaSetting`.
 * The selected slot doesn't change with that, so a second choice replaces the interval of the same
 * slot.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Page } from '@/component/page/Page';
import { changeDefaultAreaSetting, defaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import type { Interval } from '@/market/chart/Interval';
import { IntervalChoice } from '@/market/views/chart/interval/IntervalChoice';
import { MoreIntervalPanel } from '@/market/views/chart/interval/MoreIntervalPanel';
import { assignInterval, type IntervalSlot, intervalSlotOf } from './assignInterval';

/**
 * Order of the tabs on this page. The bar above charts takes its order from the keys of the
 * setting instead.
 */
const slots: IntervalSlot[] = ['default1', 'default2', 'default3', 'default4', 'default5'];

/** Page for selecting the five intervals shown above candle charts. */
export default function DefaultAreaSettingPageScreen() {
  const st = useStr();
  const style = useStyle(styles);
  // Without parameters, `interval` is undefined and the first slot is selected. The same happens
  // for an interval that has no tab, such as one chosen from the menu.
  const { interval } = useParams('DefaultAreaSetting') ?? {};
  const tabs = useSlice(defaultAreaSetting);
  // Initially the tab with the interval from the address, if there is one.
  const [selectedSlot, selectSlot] = useState<IntervalSlot>(
    () => (interval && intervalSlotOf(tabs, interval)) ?? 'default1',
  );
  // If another tab has this interval, the two tabs swap theirs.
  const change = (selectedInterval: Interval) =>
    changeDefaultAreaSetting(assignInterval(tabs, selectedSlot, selectedInterval));
  // The panel marks the interval of the selected slot. Choosing that one again gives equal tabs,
  // as `assignInterval` then finds the slot itself as the previous one.
  return (
    <Page title={st('chart_tabs_title')}>
      <View style={style.section}>
        <View role="radiogroup" aria-label={st('chart_tabs_title')} style={style.tabs}>
          {slots.map((name) => (
            <IntervalChoice
              key={name}
              interval={tabs[name]}
              isSelected={name === selectedSlot}
              onSelect={() => selectSlot(name)}
            />
          ))}
        </View>
      </View>
      <Text role="heading" style={style.title}>
        {st('chart_tabs_all')}
      </Text>
      <MoreIntervalPanel selectType={tabs[selectedSlot]} onSelect={change} style={style.panel} />
    </Page>
  );
}

const styles = createStyles((t) => ({
  section: { paddingHorizontal: 16, paddingTop: 8 },
  tabs: { flexDirection: 'row', gap: 8 },
  title: {
    marginTop: 32,
    marginHorizontal: 16,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  panel: { paddingHorizontal: 16, paddingTop: 12, backgroundColor: 'transparent' },
}));
