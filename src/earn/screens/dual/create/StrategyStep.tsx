import type { ReactNode } from 'react';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ButtonAction } from '@/component/button/ButtonRow';
import { FormPage } from '@/component/page/FormPage';
import { SheetFooter } from '@/component/sheet/SheetFooter';

interface Props {
  /** Button that opens the next step. */
  action: ButtonAction;
  children: ReactNode;
}

/** Layout of each step of creating a bot: scrollable content above a fixed button. */
export const StrategyStep = ({ action, children }: Props) => {
  const style = useStyle(styles);
  return (
    <FormPage
      contentContainerStyle={style.content}
      keyboardDismissMode="on-drag"
      footer={<SheetFooter actions={[action]} style={style.footerBorder} />}
    >
      {children}
    </FormPage>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  footerBorder: { borderTopWidth: 1, borderColor: t.divider },
}));
