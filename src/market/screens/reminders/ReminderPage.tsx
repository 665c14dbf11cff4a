import Settings from 'lucide-react-native/icons/settings';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NavigationHeader } from '@/component/header/NavigationHeader';
import { NavigationRight } from '@/component/header/NavigationParts';

interface Props {
  title: string;
  children: ReactNode;
}

/** A page about reminders, with the way to their settings above. */
export const ReminderPage = ({ title, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <NavigationHeader
        title={title}
        style={style.header}
        rightComponent={
          <NavigationRight
            icon={<Settings size={18} color={accent} />}
            label={st('reminder_settings')}
            onPress={() => navigate('ReminderSettingPage')}
          />
        }
      />
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  // As high as that of the settings, which open from here.
  header: { height: 48 },
}));
