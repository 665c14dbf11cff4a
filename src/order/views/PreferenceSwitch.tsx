/*
 * Shows a stored preference as a titled switch above a divider. No copy is kept here: the value is
 * read by `name` and changes are written back under the same `name`.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { HorizontalDivider } from '@/component/layout/lines';
import { type AppSwitch, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

/** Row with a switch for a trading preference. */
export const PreferenceSwitch = ({ name, title }: { name: AppSwitch; title: string }) => {
  const style = useStyle(styles);
  // The fragment adds no container, so a `gap` of the parent also separates the row from its
  // divider.
  return (
    <>
      <View style={style.row}>
        <Text style={style.title}>{title}</Text>
        <VelkorSwitch
          aria-label={title}
          value={useAppPreferences(name)}
          onValueChange={(isOn) => SetAppPreferences(name, isOn)}
        />
      </View>
      <HorizontalDivider />
    </>
  );
};

/**
 * `flex: 1` gives the title the remaining width, which keeps the switch at the end of the row.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, ...font.large, color: t.accent },
}));
