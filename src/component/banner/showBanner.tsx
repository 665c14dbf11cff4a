import { createLiveValue } from '@/base/store/liveValue';
import { useTheme } from '@/base/theme/styles';
import { setNoticesEnd } from '@/component/overlay/noticesEnd';
import { type Overlay, showOverlay } from '@/component/overlay/overlays';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { BannerStackComponent, type InAppBanner } from './BannerStackComponent';
import { useReadableTop } from './readableTop';

/** Older ones leave: a page must stay usable below them. */
const most = 3;
const readingTime = 8000;

const banners = createLiveValue<readonly InAppBanner[]>([]);
const useBanners = banners.use;
let place: Overlay | undefined;

const keep = (left: readonly InAppBanner[]) => {
  banners.set(left);
  if (left.length) return;
  setNoticesEnd(0);
  place?.destroy();
  place = undefined;
};
const close = (id: string) =>
  banners.set(banners.get().map((banner) => (banner.id === id ? { ...banner, closing: true } : banner)));

// They were meant for whoever was signed in.
userChange$.subscribe(() => keep([]));

const Banners = () => (
  <BannerStackComponent
    banners={[...useBanners()]}
    onClose={close}
    onExited={(id) => keep(banners.get().filter((banner) => banner.id !== id))}
    topOffset={Math.max(Constants.safeTop, useReadableTop()) + 2}
    onEnd={setNoticesEnd}
    theme={useTheme()}
  />
);

/** Shows a notice at the top of the screen for as long as it takes to read it. The latest stands first. */
export const showBanner = (banner: Omit<InAppBanner, 'closing'>) => {
  const others = banners.get().filter(({ id }) => id !== banner.id);
  banners.set([banner, ...others].slice(0, most));
  place ??= showOverlay(
    () => <Banners />,
    () => keep([]),
  );
  // One that has taken its place has a time of its own.
  setTimeout(() => banners.get().includes(banner) && close(banner.id), readingTime);
};
