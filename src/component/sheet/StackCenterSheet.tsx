import { $st } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { lazyView } from '@/component/loading/lazyView';
import { toast } from '@/component/toast/toast';
import { centerSheet, hideCenterSheet, useCenterSheetState } from './centerSheet';

const CenterDialog = lazyView(async () => (await import('@/component/overlay/CenterDialog')).CenterDialog, {
  name: 'center sheet',
  onFailure: () => {
    toast($st('view_failed'));
    centerSheet.dismiss();
  },
});

/** Shows the centred dialog of `centerSheet`. */
export const StackCenterSheet = () => {
  const theme = useTheme();
  const { isVisible, isDismissable, content } = useCenterSheetState();
  if (!isVisible || !content) return null;
  return (
    // Without `onCancel`, only the dialog's own buttons close it. Unlike `dismiss`, `hideCenterSheet` keeps the content, which
    // `present()` can then show again.
    <CenterDialog.View theme={theme} onCancel={isDismissable ? hideCenterSheet : undefined}>
      {content}
    </CenterDialog.View>
  );
};
