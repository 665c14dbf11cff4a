import { useSlice } from '@/base/store/useSlice';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useLanguageChoices } from '@/settings/preferences/preferenceHooks';
import { changeFeedNoticeLang, feedNoticeLang } from './feedNoticeLang';

/** The language for announcements, and a function that lets the user change it. `ownLabel`: label for the app's own language. */
export const useNoticeLanguage = ({ title, own: ownLabel }: { title: string; own: string }) => {
  const selectedLanguage = useSlice(feedNoticeLang);
  const languages = useLanguageChoices().map((language) => ({ id: language.key, title: language.title }));
  // The empty id stands for the app's own language.
  const items = [{ id: '', title: ownLabel }, ...languages];
  return {
    chosen: selectedLanguage,
    nameOf: (locale: string) => items.find(({ id }) => id === locale)?.title ?? locale,
    choose: () => showChoice({ title, items, chosen: selectedLanguage, onChoose: changeFeedNoticeLang }),
  };
};
