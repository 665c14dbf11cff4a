import { lazyView } from '@/component/loading/lazyView';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { ProgressHost } from '@/component/progress/ProgressHost';
import { SheetHost } from '@/component/sheet/SheetHost';
import { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
import { ToastHost } from '@/component/toast/ToastHost';
import { Constants } from '@/platform/build/constants';

/** Frame rate counter for developers. */
const FramesView = lazyView(async () => (await import('@/app/debug/FPSShowView')).FPSShowView, {
  name: 'frames',
});

/** Hosts for everything above the pages; the last one is in front. Calls before they are mounted are queued. */
export const OverlayHosts = () => (
  <>
    <SheetHost />
    <StackCenterSheet />
    <OverlayHost />
    <ToastHost />
    <ProgressHost />
    {Constants.debugSettingEnabled && <FramesView.View />}
  </>
);
