import { useEffect } from 'react';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/deepLinks';
import { loadTexts } from '@/base/texts/loadTexts';
import { Constants } from '@/platform/build/constants';
import { deepLinkPages } from './pages';
import { showOffersInOrder, type StartOffer } from './showOffersInOrder';

// When the app starts, it may show several dialogs, one after the other, such as an offer to update the app. Each is a
// `StartOffer`. Offers with texts of their own load them together with their component.

/** Replaces offers that guests don't get. Calls `onDone` at once, so that the next offer follows. */
const Nothing = ({ onDone }: { onDone: () => void }) => {
  useEffect(onDone, [onDone]);
  return null;
};

/** Offers to sign in by face or fingerprint. Only for phones. */
const biometrics: StartOffer = {
  name: 'BiometricsOffer',
  load: async () => {
    const [offer] = await Promise.all([
      import('@/account/screens/biometrics/BiometricsOffer'),
      loadTexts('account/screens/biometrics/BiometricsOffer'),
    ]);
    return offer.default;
  },
};

const StartOffers = showOffersInOrder([
  {
    name: 'VersionOffer',
    load: async () => {
      const [offer] = await Promise.all([import('./VersionOffer'), loadTexts('app/router/VersionOffer')]);
      return offer.VersionOffer;
    },
  },
  {
    name: 'KYCTips',
    load: async () => {
      if (!accountInfo.read().userId) return Nothing;
      const [tips] = await Promise.all([
        import('@/account/screens/guides/KYCTips'),
        loadTexts('account/screens/guides/KYCTips'),
      ]);
      return tips.default;
    },
  },
  ...(Constants.isAndroid || Constants.isIos ? [biometrics] : []),
  {
    name: 'popUp',
    load: async () => (await import('@/community/screens/messages/PopUpAtStart')).default,
  },
]);

/** Mounted beside all pages. Once the account is known, it enables deep links, and shows the offers. */
export const HooksHolderView = () => {
  const isAccountKnown = useAccountInfoInitialized();
  useEffect(() => {
    if (!isAccountKnown) return undefined;
    // The router may not be mounted yet, so wait until the next tick before opening pages.
    const timer = setTimeout(() => enableDeepLinks(deepLinkPages));
    return () => clearTimeout(timer);
  }, [isAccountKnown]);
  return isAccountKnown && <StartOffers />;
};
