import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { StaleNotice } from '@/component/list/StaleNotice';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';

interface Props {
  children: ReactNode;
  /** Buttons at the bottom of the page. */
  footer: ReactNode;
  /** Set if the form shows old settings because the current ones couldn't be loaded. */
  onRetry?: () => unknown;
}

/** Layout of forms about cards. The buttons stay above the keyboard. */
export const CardForm = ({ children, footer, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <FormPage
      header={onRetry && <StaleNotice text={st('card_setting_old')} onRetry={onRetry} />}
      contentContainerStyle={style.content}
      keyboardDismissMode="on-drag"
      footer={<PageFooter>{footer}</PageFooter>}
    >
      {children}
    </FormPage>
  );
};

const styles = createStyles(() => ({
  content: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24, gap: 20 },
}));
