import { useEffect } from 'react';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { enableDeepLinks } from '@/base/route/outside';
import { loadTexts } from '@/base/texts/loadTexts';
import { Constants } from '@/platform/build/constants';
import { offersInTurn, type StartOffer } from './offersInTurn';
import { openPages } from './pages';

/** Stands in for an offer that only signed-in users get. */
const Nothing = ({ onDone }: { onDone: () => void }) => {
  useEffect(onDone, [onDone]);
  return null;
};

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

const StartOffers = offersInTurn([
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

/** Draws nothing: it holds what runs beside all pages. */
export const HooksHolderView = () => {
  const isAccountKnown = useAccountInfoInitialized();
  useEffect(() => {
    if (!isAccountKnown) return undefined;
    // If the account is known before the router stands, this effect runs too early: pages can be opened a moment later.
    const timer = setTimeout(() => enableDeepLinks(openPages));
    return () => clearTimeout(timer);
  }, [isAccountKnown]);
  return isAccountKnown && <StartOffers />;
};
