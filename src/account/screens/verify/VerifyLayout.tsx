import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/view/PageHeader';
import { Constants } from '@/platform/constants';

interface Props {
  title: string;
  children: ReactNode;
}

/** A page with fields. Its buttons can be pressed while the keyboard is open, and stay above it. */
export const VerifyLayout = ({ title, children }: Props) => {
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  return (
    <KeyboardAvoidingView behavior={Constants.isIos ? 'padding' : undefined} style={style.page}>
      <PageHeader title={title} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}
      >
        {children}
      </ScrollView>
    </KeyboardAvoidingView>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { flexGrow: 1, gap: 24, paddingHorizontal: 16, paddingTop: 16 },
}));
