import { useEffect, useEffectEvent, useRef } from 'react';
import { hasSignPage } from '@/account/state/signPages';
import { useIpLocation } from '@/base/ip/ipLocation';
import { goBack } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Where the exchange may not offer all of its services. */
const restricted = { GB: 'region_uk', SG: 'region_sg' } as const;
const isRestricted = (code?: string): code is keyof typeof restricted =>
  code !== undefined && Object.hasOwn(restricted, code);

const delay = 200;

/** The first pages for signing in and up lead to each other: one notice counts for both, until the user leaves them. */
let isTold = false;

/** Tells users in such a region once a visit, before they give anything away. */
export const useUKServiceCheck = () => {
  const st = useStr();
  const code = useIpLocation()?.country_code;
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const tell = useEffectEvent((region: keyof typeof restricted) => {
    isTold = true;
    keyboardDismiss();
    const app = BuildConfig.getAppShortName().replace(/^./, (first) => first.toUpperCase());
    openSheet(
      <SheetContentWrap
        title={st('title_tips')}
        content={st('ip_location_service_unavailable', { region: st(restricted[region]), app })}
        cancelButton={st('button_close')}
        onCancel={() => {
          appSheet.dismissAll();
          goBack();
        }}
        confirmButton={st('button_continue')}
        onConfirm={appSheet.dismissAll}
      />,
      [400],
      { dismissOnPanDown: false, enableHandlePanningGesture: false, enableContentPanningGesture: false },
    );
  });

  useEffect(() => {
    if (!isTold && timer.current === undefined && isRestricted(code))
      timer.current = setTimeout(() => tell(code), delay);
  }, [code]);
  useEffect(
    () => () => {
      clearTimeout(timer.current);
      if (!hasSignPage()) isTold = false;
    },
    [],
  );
};
