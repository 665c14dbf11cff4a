/*
 * Frames a page with a header, a heading, a form area and an optional footer, all inside
 * `FormPage`. The header goes back through `goBack` or opens the support page, so pages that use
 * this layout need no handlers for either. It also applies the safe area insets: the top one moves
 * the header down, the bottom one extends the padding of the content.
 */
import Headphones from 'lucide-react-native/icons/headphones';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { FormPage } from '@/component/page/FormPage';
import { useAppStyle } from './useAppStyle';

interface Props {
  /**
   * Used twice: as the visible heading and as the accessible name of the form.
   */
  title: string;
  /**
   * Only undefined leaves the line out. An empty string still renders a text element, which takes
   * part in the gap below the title.
   */
  text?: string;
  /** Shown above the title. */
  picture?: ReactNode;
  children: ReactNode;
  /** Shown at the end of the page. */
  footer?: ReactNode;
}

/** Layout of the sign-in pages, with buttons for back and support. The form stays above the keyboard. */
export const SignLayout = ({ title, text, picture, children, footer }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const shared = useAppStyle();
  const { accent: color } = useTheme();
  // A bottom inset of 34 gives a padding of 58, and a device without an inset still gets 24.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <FormPage
      contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}
      header={
        <View style={[shared.actionBar, { marginTop: top }]}>
          <TouchableOpacity aria-label={st('common_back')} onPress={goBack} style={style.icon}>
            <BackArrow size={24} color={color} />
          </TouchableOpacity>
          <TouchableOpacity
            aria-label={st('sign_support')}
            onPress={() => navigate('CustomSupport')}
            style={style.icon}
          >
            <Headphones size={20} color={color} />
          </TouchableOpacity>
        </View>
      }
    >
      {picture}
      <View style={style.titles}>
        <Text role="heading" aria-level={1} style={shared.textPageTitle}>
          {title}
        </Text>
        {text !== undefined && <Text style={shared.textContent}>{text}</Text>}
      </View>
      {/* Browsers' password managers require a form. */}
      <View role="form" aria-label={title} style={style.form}>
        {children}
      </View>
      {footer !== undefined && <View style={style.footerArea}>{footer}</View>}
    </FormPage>
  );
};

/**
 * `content` grows to the height of the page, and `footerArea` takes what the form leaves over,
 * which puts a footer at the bottom. Without either `flexGrow` it would directly follow the form.
 * The icon buttons are as tall as the action bar, 48, so their touch area exceeds the icons of 24
 * and 20.
 */
const styles = createStyles(() => ({
  icon: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  content: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 16 },
  titles: { gap: 8, marginBottom: 24 },
  form: { gap: 16 },
  footerArea: { flexGrow: 1, justifyContent: 'flex-end', gap: 16, paddingTop: 32 },
}));
