import type { ReactNode } from 'react';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormPage } from '@/component/page/FormPage';
import { type SheetAction, SheetFooter } from '@/component/sheet/SheetFooter';

interface Props {
  /** The way on. */
  action: SheetAction;
  children: ReactNode;
}

/** What each page on the way to a new bot is made of: its matter scrolls, its button stays at the thumb. */
export const StrategyStep = ({ action, children }: Props) => {
  const style = useStyle(styles);
  return (
    <FormPage
      contentContainerStyle={style.content}
      keyboardDismissMode="on-drag"
      foot={<SheetFooter actions={[action]} style={style.foot} />}
    >
      {children}
    </FormPage>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  foot: { borderTopWidth: 1, borderColor: t.divider },
}));
