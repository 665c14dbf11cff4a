/*
 * Shows the picture viewer in an overlay and gives it the overlay's `close`, so that the viewer
 * can dismiss itself.
 */
import { $st } from '@/base/texts/translate';
import { lazyView } from '@/component/loading/lazyView';
import { showOverlay } from '@/component/overlay/overlays';

/**
 * Created once for the module, so that repeated calls share one component.
 */
const { View: Viewer } = lazyView(
  async () => (await import('@/component/picture/PictureViewer')).PictureViewer,
  { name: 'picture' },
);

/** Opens a picture in full size. */
export const showPicture = (uri: string) =>
  showOverlay((close) => <Viewer uri={uri} label={$st('community_picture_title')} isOpen onClose={close} />);
