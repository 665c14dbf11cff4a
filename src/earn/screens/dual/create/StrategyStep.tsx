import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Platform, ScrollView } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type SheetAction, SheetFoot } from '@/component/sheet/SheetFoot';

interface Props {
  /** The way on. */
  action: SheetAction;
  children: ReactNode;
}

/** What each page on the way to a new bot is made of: its matter scrolls, its button stays at the thumb. */
export const StrategyStep = ({ action, children }: Props) => {
  const style = useStyle(styles);
  return (
    <KeyboardAvoidingView behavior={Platform.OS === 'ios' ? 'padding' : undefined} style={style.page}>
      <ScrollView
        style={style.page}
        contentContainerStyle={style.content}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
      >
        {children}
      </ScrollView>
      <SheetFoot actions={[action]} style={style.foot} />
    </KeyboardAvoidingView>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1 },
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  foot: { borderTopWidth: 1, borderColor: t.divider },
}));
