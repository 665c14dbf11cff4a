/*
 * Lets the user pick the date format and the clock format separately, by examples instead of
 * patterns. `TimeFormatSetting` supplies the stored setting and both lists of formats, and
 * `Choice` renders each list with a sample time formatted in the app's language. A tap passes the
 * format to `change`, and the line at the top shows a time from `useDisplayTime`.
 */
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Page } from '@/component/page/Page';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { DateUtils } from '@/network/date/DateUtils';
import { TimeFormatSetting } from '@/network/date/TimeFormatSetting';
import { storedTimeFormat } from '@/settings/preferences/timeFormat';

/** A time that reads differently in each format: December 31st, 21:30:45. */
const exampleTime = () => new Date(new Date().getFullYear(), 11, 31, 21, 30, 45).getTime();

/** `dateFormatter` only accepts formats with a name, so this one is called YEAR_SECOND for this call. */
const formatExample = (format: string, lang: string) => {
  const templates = DateUtils.genFullFormatTemplateMap({ YEAR_SECOND: format });
  // `chosen` is required by the type, but has no effect here.
  return DateUtils.dateFormatter(exampleTime(), 'YEAR_SECOND', { lang, templates, chosen: {} });
};

/**
 * `chosen` is compared with the format strings themselves. If it is missing or not in `formats`,
 * no item is checked.
 */
interface ChoiceProps {
  title: string;
  formats: string[];
  chosen?: string;
  onChoose: (format: string) => void;
}

/**
 * A format string serves as React key, id and result at once, so `formats` must not contain
 * duplicates. The user sees only the formatted example, never the pattern.
 */
const Choice = ({ title, formats, chosen, onChoose }: ChoiceProps) => {
  const lang = useLocale();
  const style = useStyle(styles);
  return (
    <View role="radiogroup" aria-label={title} style={style.choice}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {formats.map((format) => (
        <CheckItemView
          key={format}
          data={{ id: format, title: formatExample(format, lang) }}
          checked={format === chosen}
          onPress={() => onChoose(format)}
        />
      ))}
    </View>
  );
};

export default function TimeFormatPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Each list below passes just its own field to `change`, either `YMDFormat` or `HMSFormat`.
  const { setting, change, ymdFormats, hmsFormats } =
    TimeFormatSetting.useTimeFormatSetting(storedTimeFormat);
  const now = TimeFormatSetting.useDisplayTime({});
  return (
    <Page title={st('setting_time_format')}>
      <Text style={style.now}>{now}</Text>
      <Choice
        title={st('setting_time_date')}
        formats={ymdFormats}
        chosen={setting.YMDFormat}
        onChoose={(YMDFormat) => change({ YMDFormat })}
      />
      <Choice
        title={st('setting_time_clock')}
        formats={hmsFormats}
        chosen={setting.HMSFormat}
        onChoose={(HMSFormat) => change({ HMSFormat })}
      />
    </Page>
  );
}

/**
 * `tabular-nums` gives all digits the same width, so the time at the top doesn't shift sideways
 * when its digits change.
 */
const styles = createStyles((t) => ({
  now: {
    alignSelf: 'flex-start',
    paddingHorizontal: 16,
    paddingVertical: 12,
    fontSize: 20,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  choice: { paddingHorizontal: 16, paddingTop: 16 },
  title: { fontSize: 12, color: t.secondary, marginBottom: 4 },
}));
