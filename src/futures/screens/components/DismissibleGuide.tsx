import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { type AppSwitch, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

interface Props {
  /** The setting that stores that the user has read the guide. */
  name: AppSwitch;
  text: string;
  /** Whether the explained control is visible. */
  isDue?: boolean;
}

/** Explains the control above it until the user dismisses the explanation. */
export const DismissibleGuide = ({ name, text, isDue = true }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // A guide that appeared late would push the form away under the user's finger, so it waits until the next visit.
  const [wasDueAtFirst] = useState(isDue);
  if (useAppPreferences(name) || !wasDueAtFirst || !isDue) return null;
  return (
    <View style={style.guide}>
      <Text style={style.about}>{text}</Text>
      <TouchableOpacity hitSlop={14} onPress={() => SetAppPreferences(name, true)}>
        <Text style={style.dismiss}>{st('got_it_title')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  guide: {
    gap: 4,
    padding: 8,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  about: { ...font.label, color: t.secondary },
  dismiss: { alignSelf: 'flex-end', ...font.label, fontWeight: '600', color: t.accent },
}));
