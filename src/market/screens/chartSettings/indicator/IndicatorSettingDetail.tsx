/*
 * Lets the user edit one indicator, named by the route, in a draft that is stored only on saving.
 * The stored entry is turned into a draft once, `indicatorRows` decides which fields appear, and
 * each field writes its text, switch or colour back into the draft. Saving is disabled as long as
 * a row is invalid. It then applies the draft to the entry, stores the whole setting and goes
 * back, while cancelling just goes back.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormScroll } from '@/component/page/FormScroll';
import { PageHeader } from '@/component/page/PageHeader';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { defaultIndicatorInfo } from '@/market/chart/indicators/IndicatorConfig';
import { indicatorTitleName } from '@/market/chart/indicators/indicatorNames';
import { changeIndicatorSetting, useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { applyDraft, draftOf, type IndicatorDraft, isRowInvalid } from './indicatorDraft';
import { type IndicatorRow, indicatorRows } from './indicatorRows';
import { IndicatorSettingCell } from './IndicatorSettingCell';

/**
 * Returns a new list, so the state isn't changed in place. An index outside the list changes
 * nothing.
 */
const replaceAt = <T,>(list: T[], valueIndex: number, value: T) =>
  list.map((item, index) => (index === valueIndex ? value : item));

const isIndicator = (value: unknown): value is Indicator =>
  defaultIndicatorInfo.some(({ indicator }) => indicator === value);

/** Edits the periods, colours and other values of an indicator. */
export default function IndicatorSettingDetail() {
  const st = useStr();
  const style = useStyle(styles);
  const { indicator: requestedIndicator } = useParams('IndicatorSettingPage') ?? {};
  // A missing parameter, or one without default settings, opens MA.
  const indicator = isIndicator(requestedIndicator) ? requestedIndicator : Indicator.ma;
  const setting = useIndicatorData();
  // Always defined, as the stored setting contains every indicator. The default values below only satisfy the compiler.
  const custom = setting.customs.find((entry) => entry.indicator === indicator);
  // The function runs on the first render only, so later changes of the stored setting don't
  // overwrite what the user has typed.
  const [draft, setDraft] = useState<IndicatorDraft>(() =>
    draftOf(custom ?? { indicator, values: [], disables: [], colors: [] }),
  );
  /** The `valueIndex` of the line whose palette is open. */
  const [openPalette, setOpenPalette] = useState<number>();
  const rows = indicatorRows(indicator);
  // Replaces just the lists that are given and keeps the rest of the draft.
  const change = (changes: Partial<IndicatorDraft>) => setDraft((last) => ({ ...last, ...changes }));

  const confirm = () => {
    // Comparing by identity works because `custom` was found in this same list during the same
    // render. The entries of other indicators are passed on as they are.
    const customs = setting.customs.map((entry) => (entry === custom ? applyDraft(entry, draft) : entry));
    changeIndicatorSetting({ ...setting, customs });
    goBack();
  };
  // One `valueIndex` serves the texts, switches and colours alike, as `draftOf` makes the three
  // lists equally long.
  const lineOf = ({ valueIndex }: IndicatorRow) => ({
    isOn: !draft.disables[valueIndex],
    // The draft records which lines are disabled, so the state of the checkbox is inverted when
    // reading and when writing.
    onToggle: (isOn: boolean) => change({ disables: replaceAt(draft.disables, valueIndex, !isOn) }),
    color: draft.colors[valueIndex] ?? '',
    onColorChange: (color: string) => {
      change({ colors: replaceAt(draft.colors, valueIndex, color) });
      setOpenPalette(undefined);
    },
    isPaletteOpen: openPalette === valueIndex,
    // With a single index for the page, opening one palette closes another, and pressing the same
    // button again closes its own.
    onPaletteToggle: () => setOpenPalette((open) => (open === valueIndex ? undefined : valueIndex)),
  });

  return (
    <View style={style.page}>
      <PageHeader title={indicatorTitleName(indicator, st)} />
      <FormScroll style={style.list}>
        {rows.map((row) => (
          <IndicatorSettingCell
            key={row.valueIndex}
            title={st(row.title) + (row.number === undefined ? '' : ` ${row.number}`)}
            text={draft.texts[row.valueIndex] ?? ''}
            onTextChange={(text) => change({ texts: replaceAt(draft.texts, row.valueIndex, text) })}
            max={row.max}
            error={isRowInvalid(draft, row) ? st('chart_value_range', { max: row.max }) : undefined}
            line={row.isLine ? lineOf(row) : undefined}
          />
        ))}
      </FormScroll>
      <SheetFooter
        actions={[
          { text: st('kline_cancel'), onPress: goBack },
          {
            text: st('word_save'),
            disabled: rows.some((row) => isRowInvalid(draft, row)),
            onPress: confirm,
          },
        ]}
      />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  list: { flex: 1 },
}));
