import type { ReactNode, Ref } from 'react';
import { KeyboardAvoidingView, ScrollView, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageFoot } from '@/component/view/PageFoot';
import { PageHeader } from '@/component/view/PageHeader';
import { Constants } from '@/platform/constants';
import { CardApplicationSteps } from './CardApplicationSteps';

interface Props {
  step: 1 | 2;
  scroller?: Ref<ScrollView>;
  children: ReactNode;
  foot?: ReactNode;
}

/** One of the pages of an application. */
export const ApplicationPage = ({ step, scroller, children, foot }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <KeyboardAvoidingView behavior={Constants.isIos ? 'padding' : undefined} style={style.page}>
      <PageHeader title={st('card_order')} />
      <SignedInOnly>
        <CardApplicationSteps step={step} />
        <ScrollView
          ref={scroller}
          keyboardShouldPersistTaps="handled"
          style={style.scroll}
          contentContainerStyle={style.content}
        >
          {children}
        </ScrollView>
        {foot && (
          <PageFoot>
            <View style={style.foot}>{foot}</View>
          </PageFoot>
        )}
      </SignedInOnly>
    </KeyboardAvoidingView>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  scroll: { flex: 1 },
  content: { gap: 28, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 32 },
  foot: { gap: 12 },
}));
