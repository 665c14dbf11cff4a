/*
 * Frames both steps of a card application with the same header, progress bar and scrolling form.
 * ApplicantForm and the loading state of step one, as well as the review of step two, supply only
 * their content. Everything below the header sits inside SignedInOnly, so the progress bar and the
 * footer depend on it too.
 */
import type { ReactNode, Ref } from 'react';
import { type ScrollView, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { CardApplicationSteps } from './CardApplicationSteps';

interface Props {
  step: 1 | 2;
  /**
   * Passed on as the ref of FormPage, so a caller can scroll the form itself.
   */
  scroller?: Ref<ScrollView>;
  children: ReactNode;
  /**
   * Without it, no PageFooter is rendered at all, as for the loading and empty states.
   */
  footer?: ReactNode;
}

/** Layout of a step of a card application. */
export const ApplicationPage = ({ step, scroller, children, footer }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <PageHeader title={st('card_order')} />
      <SignedInOnly>
        <FormPage
          ref={scroller}
          header={<CardApplicationSteps step={step} />}
          contentContainerStyle={style.content}
          footer={
            footer && (
              <PageFooter>
                <View style={style.foot}>{footer}</View>
              </PageFooter>
            )
          }
        >
          {children}
        </FormPage>
      </SignedInOnly>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { gap: 28, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 32 },
  foot: { gap: 12 },
}));
