import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';
import { SignedInPage } from './SignedInPage';

interface Props {
  title: string;
  /** A second action, at the end of the header. */
  right?: ReactNode;
  /** Stays in sight below the content: the one thing to do next. */
  footer?: ReactNode;
  children: ReactNode;
}

/** A page about the signed-in user that asks for something: it gives way to the keyboard. */
export const AccountFormPage = ({ title, right, footer, children }: Props) => {
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  return (
    <KeyboardAvoidingView behavior={Constants.isIos ? 'padding' : undefined} style={style.page}>
      <SignedInPage title={title} right={right}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={style.scroll}
          contentContainerStyle={[style.content, !footer && { paddingBottom: bottom + 24 }]}
        >
          {children}
        </ScrollView>
        {footer && <View style={[style.footer, { paddingBottom: bottom + 16 }]}>{footer}</View>}
      </SignedInPage>
    </KeyboardAvoidingView>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  scroll: { flex: 1 },
  content: { flexGrow: 1, gap: 24, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  footer: { gap: 12, paddingHorizontal: 16, paddingTop: 12 },
}));
