import { useEffect, useEffectEvent, useRef } from 'react';
import { hasSignPage } from '@/account/state/signPages';
import { useIpLocation } from '@/base/ip/ipLocation';
import { goBack } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Countries in which some services are unavailable. */
const restrictedRegions = { GB: 'region_uk', SG: 'region_sg' } as const;
const isRestricted = (code?: string): code is keyof typeof restrictedRegions =>
  code !== undefined && Object.hasOwn(restrictedRegions, code);

/** Milliseconds until the notice appears, once the user's country is known. */
const noticeDelay = 200;

/** Shared by all sign-in pages, so that the notice appears only once until the user leaves them. */
let isNoticeShown = false;

/** Informs users in the United Kingdom and Singapore that some services are unavailable, before they enter any data. */
export const useUKServiceCheck = () => {
  const st = useStr();
  const code = useIpLocation()?.country_code;
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const showNotice = useEffectEvent((region: keyof typeof restrictedRegions) => {
    isNoticeShown = true;
    keyboardDismiss();
    const app = BuildConfig.getAppShortName().replace(/^./, (first) => first.toUpperCase());
    openSheet(
      <SheetContentWrap
        title={st('title_tips')}
        content={st('ip_location_service_unavailable', { region: st(restrictedRegions[region]), app })}
        cancelButton={st('button_close')}
        onCancel={() => {
          appSheet.dismissAll();
          goBack();
        }}
        confirmButton={st('button_continue')}
        onConfirm={appSheet.dismissAll}
      />,
      { dismissOnPanDown: false, enableHandlePanningGesture: false, enableContentPanningGesture: false },
    );
  });

  useEffect(() => {
    if (!isNoticeShown && timer.current === undefined && isRestricted(code))
      timer.current = setTimeout(() => showNotice(code), noticeDelay);
  }, [code]);
  useEffect(
    () => () => {
      clearTimeout(timer.current);
      if (!hasSignPage()) isNoticeShown = false;
    },
    [],
  );
};
