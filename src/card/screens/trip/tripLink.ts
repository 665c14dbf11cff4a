import { useAccountUid } from '@/account/state/accountHooks';
import { hosts } from '@/network/request/requests';

/** Subdomain and locale of the travel partner by language. Other languages use the bare domain. */
const markets: Partial<Record<string, readonly [site: string, locale: string]>> = {
  'zh-TW': ['tw', 'zh-TW'],
  'zh-CN': ['tw', 'zh-TW'],
  ja: ['jp', 'ja-JP'],
  ko: ['kr', 'ko-KR'],
  th: ['th', 'th-TH'],
  uk: ['ua', 'uk-UA'],
  id: ['id', 'id-ID'],
  ms: ['my', 'ms-MY'],
  da: ['dk', 'da-DK'],
  de: ['de', 'de-DE'],
  en: ['www', 'en'],
  es: ['es', 'es-ES'],
  fr: ['fr', 'fr-FR'],
  it: ['it', 'it-IT'],
  nl: ['nl', 'nl-NL'],
  pl: ['pl', 'pl-PL'],
  pt: ['br', 'pt-BR'],
  fi: ['fi', 'fi-FI'],
  sv: ['se', 'sv-SE'],
  vi: ['vn', 'vi-VN'],
  tr: ['tr', 'tr-TR'],
  el: ['gr', 'el-GR'],
  ru: ['ru', 'ru-RU'],
};

/** Link to the travel partner. It contains the user's id, to which the partner assigns the cashback. */
export const useCreateTripLink = (language = 'en'): string => {
  const uid = useAccountUid() ?? '';
  const [site, locale] = markets[language] ?? ['', 'en'];
  const domain = process.env.EXPO_PUBLIC_TRAVEL_DOMAIN;
  // Without a configured partner, a page of the exchange's website is used.
  const address = domain ? `https://${site && `${site}.`}${domain}/` : `${hosts().webHost}/travel`;
  const alliance = process.env.EXPO_PUBLIC_TRAVEL_ALLIANCE ?? '';
  const sid = process.env.EXPO_PUBLIC_TRAVEL_SID ?? '';
  const campaign = process.env.EXPO_PUBLIC_TRAVEL_CAMPAIGN ?? '';
  return `${address}?Allianceid=${alliance}&SID=${sid}&trip_sub1=${uid}&trip_sub3=${campaign}&locale=${locale}`;
};
