/*
 * Puts a header with a title and a settings button above the content of a page. The button
 * navigates by itself, so pages pass only their title and children.
 */
import Settings from 'lucide-react-native/icons/settings';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageHeader } from '@/component/page/PageHeader';

interface Props {
  title: string;
  children: ReactNode;
}

/** Layout of pages for price alerts, with a link to the settings in the header. */
export const ReminderPage = ({ title, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View style={style.page}>
      <PageHeader
        title={title}
        end={
          <TouchableOpacity
            aria-label={st('reminder_settings')}
            onPress={() => navigate('ReminderSettingPage')}
            style={style.settings}
          >
            <Settings size={18} color={accent} />
          </TouchableOpacity>
        }
      />
      {children}
    </View>
  );
};

/**
 * `flex: 1` fills the parent, which gives scrolling children a bounded height. The button is 48 by
 * 48 around an icon of 18, so the area to press is larger than what is drawn.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  settings: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
}));
