import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Platform, ScrollView } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageFoot } from '@/component/view/PageFoot';

interface Props {
  children: ReactNode;
  /** What the form is for, at the thumb. */
  foot: ReactNode;
  /** What the form begins with is from the last time, and could not be read again. */
  onRetry?: () => void;
}

/** Fields about a card, and the way on below them, which a keyboard doesn't hide. */
export const CardForm = ({ children, foot, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <KeyboardAvoidingView behavior={Platform.OS === 'ios' ? 'padding' : undefined} style={style.page}>
      {onRetry && <StaleNotice text={st('card_setting_old')} onRetry={onRetry} />}
      <ScrollView
        style={style.page}
        contentContainerStyle={style.content}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
      >
        {children}
      </ScrollView>
      <PageFoot>{foot}</PageFoot>
    </KeyboardAvoidingView>
  );
};

const styles = createStyles(() => ({
  page: { flex: 1 },
  content: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24, gap: 20 },
}));
