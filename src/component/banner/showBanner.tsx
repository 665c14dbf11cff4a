import { createLiveValue } from '@/base/store/liveValue';
import { useTheme } from '@/base/theme/styles';
import { setNoticesBottom } from '@/component/overlay/noticesBottom';
import { type Overlay, showOverlay } from '@/component/overlay/overlays';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { BannerStackComponent, type InAppBanner } from './BannerStackComponent';
import { useReadableTop } from './readableTop';

/** Maximum number of notices, as the page below must stay usable. */
const maxBanners = 3;
/** Milliseconds for which a notice is shown. */
const readingTime = 8000;

const banners = createLiveValue<readonly InAppBanner[]>([]);
const useBanners = banners.use;
let overlay: Overlay | undefined;

/** For removing notices: after the last one, also removes their overlay. */
const keepOnly = (remainingBanners: readonly InAppBanner[]) => {
  banners.set(remainingBanners);
  if (remainingBanners.length) return;
  setNoticesBottom(0);
  overlay?.destroy();
  overlay = undefined;
};
/** Starts to close a notice. `onExited` then removes it. */
const close = (id: string) =>
  banners.set(banners.get().map((banner) => (banner.id === id ? { ...banner, closing: true } : banner)));

// Notices belong to the previous user.
userChange$.subscribe(() => keepOnly([]));

const Banners = () => (
  <BannerStackComponent
    banners={[...useBanners()]}
    onClose={close}
    onExited={(id) => keepOnly(banners.get().filter((banner) => banner.id !== id))}
    topOffset={Math.max(Constants.safeTop, useReadableTop()) + 2}
    // The bottom edge, below which toasts appear.
    onEnd={setNoticesBottom}
    theme={useTheme()}
  />
);

/** Shows a notice at the top of the screen for some seconds. The latest one comes first. */
export const showBanner = (banner: Omit<InAppBanner, 'closing'>) => {
  const otherBanners = banners.get().filter(({ id }) => id !== banner.id);
  banners.set([banner, ...otherBanners].slice(0, maxBanners));
  overlay ??= showOverlay(
    () => <Banners />,
    // Called if the notices fail to render.
    () => keepOnly([]),
  );
  // If another notice with the same id has replaced this one by then, it stays until its own time is up.
  setTimeout(() => banners.get().includes(banner) && close(banner.id), readingTime);
};
