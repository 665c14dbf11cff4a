import { lazyView } from '@/component/loading/lazyView';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { ProgressHost } from '@/component/progress/ProgressHost';
import { SheetHost } from '@/component/sheet/SheetHost';
import { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
import { ToastHost } from '@/component/toast/ToastHost';
import { Constants } from '@/platform/build/constants';

/** For developers. */
const FramesView = lazyView(async () => (await import('@/app/debug/FPSShowView')).FPSShowView, {
  name: 'frames',
});

/** The places of whatever appears above the pages, the front one last. What was called before they stood waits for them. */
export const AbovePages = () => (
  <>
    <SheetHost />
    <StackCenterSheet />
    <OverlayHost />
    <ToastHost />
    <ProgressHost />
    {Constants.debugSettingEnabled && <FramesView.View />}
  </>
);
