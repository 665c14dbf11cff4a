import { useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormScroll } from '@/component/page/FormScroll';
import { PageHeader } from '@/component/page/PageHeader';
import { Indicator } from '@/market/chart/indicators/Indicator';
import { defaultIndicatorInfo } from '@/market/chart/indicators/IndicatorConfig';
import { indicatorTitleName } from '@/market/chart/indicators/indicatorNames';
import { changeIndicatorSetting, useIndicatorData } from '@/market/chart/indicators/indicatorSetting';
import { applyDraft, draftOf, type IndicatorDraft, isWrong } from './indicatorDraft';
import { type IndicatorRow, indicatorRows } from './indicatorRows';
import { IndicatorSettingCell } from './IndicatorSettingCell';

const replaceAt = <T,>(list: T[], place: number, value: T) =>
  list.map((known, index) => (index === place ? value : known));

const isIndicator = (value: unknown): value is Indicator =>
  defaultIndicatorInfo.some(({ indicator }) => indicator === value);

/** Sets the periods, the colours and the other values of one indicator. */
export default function IndicatorSettingDetail() {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { indicator: asked } = useParams('IndicatorSettingPage') ?? {};
  const indicator = isIndicator(asked) ? asked : Indicator.ma;
  const setting = useIndicatorData();
  const custom = setting.customs.find((entry) => entry.indicator === indicator);
  const [draft, setDraft] = useState<IndicatorDraft>(() =>
    draftOf(custom ?? { indicator, values: [], disables: [], colors: [] }),
  );
  const [openPalette, setOpenPalette] = useState<number>();
  const rows = indicatorRows(indicator);
  const change = (part: Partial<IndicatorDraft>) => setDraft((last) => ({ ...last, ...part }));

  const confirm = () => {
    const customs = setting.customs.map((entry) => (entry === custom ? applyDraft(entry, draft) : entry));
    changeIndicatorSetting({ ...setting, customs });
    goBack();
  };
  const lineOf = ({ place }: IndicatorRow) => ({
    isOn: !draft.disables[place],
    onToggle: (isOn: boolean) => change({ disables: replaceAt(draft.disables, place, !isOn) }),
    color: draft.colors[place] ?? '',
    onColorChange: (color: string) => {
      change({ colors: replaceAt(draft.colors, place, color) });
      setOpenPalette(undefined);
    },
    isPaletteOpen: openPalette === place,
    onPaletteToggle: () => setOpenPalette((open) => (open === place ? undefined : place)),
  });

  return (
    <View style={style.page}>
      <PageHeader title={indicatorTitleName(indicator, st)} />
      <FormScroll style={style.list}>
        {rows.map((row) => (
          <IndicatorSettingCell
            key={row.place}
            title={st(row.title) + (row.number === undefined ? '' : ` ${row.number}`)}
            text={draft.texts[row.place] ?? ''}
            onTextChange={(text) => change({ texts: replaceAt(draft.texts, row.place, text) })}
            max={row.max}
            error={isWrong(draft, row) ? st('chart_value_range', { max: row.max }) : undefined}
            line={row.isLine ? lineOf(row) : undefined}
          />
        ))}
      </FormScroll>
      <View style={[style.buttons, { marginBottom: bottom + 20 }]}>
        <VButton text={st('kline_cancel')} onPress={goBack} style={style.button} />
        <VButton
          type={VButtonType.primary}
          text={st('word_save')}
          disabled={rows.some((row) => isWrong(draft, row))}
          onPress={confirm}
          style={style.button}
        />
      </View>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  list: { flex: 1 },
  buttons: { height: 60, flexDirection: 'row', alignItems: 'flex-end', gap: 12, paddingHorizontal: 16 },
  button: { flex: 1, minHeight: 46, height: 46 },
}));
