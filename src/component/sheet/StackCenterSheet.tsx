import { lazy, Suspense } from 'react';
import { useTheme } from '@/base/theme/styles';
import { hideCenterSheet, useCenterSheetState } from './centerSheet';

const CenterDialog = lazy(async () => ({ default: (await import('../overlay/CenterDialog')).CenterDialog }));

/** Where the dialog in the middle of the screen appears. */
export const StackCenterSheet = () => {
  const theme = useTheme();
  const { isVisible, isDismissable, content } = useCenterSheetState();
  if (!isVisible || !content) return null;
  return (
    <Suspense>
      <CenterDialog theme={theme} onCancel={isDismissable ? hideCenterSheet : undefined}>
        {content}
      </CenterDialog>
    </Suspense>
  );
};
