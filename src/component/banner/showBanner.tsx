import { createLiveValue } from '@/base/store/liveValue';
import { useTheme } from '@/base/theme/styles';
import { type Overlay, showOverlay } from '@/component/overlay/overlays';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { BannerStackComponent, type InAppBanner } from './BannerStackComponent';

/** Maximum number of banners, as the page below must stay usable. */
const maxBanners = 3;
/** Milliseconds for which a banner is shown, unless the user continues elsewhere. */
const readingTime = 8000;
/** Milliseconds for which a banner stays in any case, as the user can't have seen it yet. */
const minVisibleTime = 1000;
/** Distance from the bottom of the screen: above the tab bar, and above the main button of pages. */
const bottomOffset = 80;

const banners = createLiveValue<readonly InAppBanner[]>([]);
const useBanners = banners.use;
let overlay: Overlay | undefined;
/** Time of the latest banner, by `performance.now()`. */
let lastShown = 0;
/** The keyboard focus is on a button of a banner. Until it moves on, no banner may disappear. */
let hasFocus = false;

/** Removes all other banners. After the last one, also removes the overlay that shows them. */
const keepOnly = (remainingBanners: readonly InAppBanner[]) => {
  banners.set(remainingBanners);
  // React doesn't report that a removed button has lost the focus.
  hasFocus = false;
  if (remainingBanners.length) return;
  overlay?.destroy();
  overlay = undefined;
};
/** Starts to close a banner. `onExited` then removes it. */
const close = (id: string) =>
  banners.set(banners.get().map((banner) => (banner.id === id ? { ...banner, closing: true } : banner)));

/** Closes all banners, as the user continues elsewhere. */
const closeAll = () => {
  if (performance.now() - lastShown > minVisibleTime) for (const { id } of banners.get()) close(id);
};

/** Closes a banner after its time. If another one with the same id has replaced it, that stays until its own time is up. */
const closeLater = (banner: InAppBanner, delay = readingTime) =>
  setTimeout(() => {
    if (!banners.get().includes(banner)) return;
    if (hasFocus) closeLater(banner, minVisibleTime);
    else close(banner.id);
  }, delay);

// Banners belong to the previous user.
userChange$.subscribe(() => keepOnly([]));

const Banners = () => (
  <BannerStackComponent
    banners={[...useBanners()]}
    onClose={close}
    onExited={(id) => keepOnly(banners.get().filter((banner) => banner.id !== id))}
    bottomOffset={Constants.safeBottom + bottomOffset}
    onLeave={closeAll}
    onFocusChange={(isFocused) => {
      hasFocus = isFocused;
    }}
    theme={useTheme()}
  />
);

/** Shows a banner above the bottom of the screen for some seconds. The latest one comes first. */
export const showBanner = (banner: Omit<InAppBanner, 'closing'>) => {
  const otherBanners = banners.get().filter(({ id }) => id !== banner.id);
  banners.set([banner, ...otherBanners].slice(0, maxBanners));
  overlay ??= showOverlay(
    () => <Banners />,
    // Called if the banners fail to render.
    () => keepOnly([]),
  );
  lastShown = performance.now();
  closeLater(banner);
};
