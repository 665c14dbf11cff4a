/*
 * Shows a button that names the language in which notices are read, and opens a sheet to choose
 * another. The choice is kept in the `feedNoticeLang` slice, so the button updates when
 * `changeFeedNoticeLang` stores a new one.
 */
import { View } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { AppLangConfig } from '@/base/texts/AppLangConfig';
import { useLocale, useStr } from '@/base/texts/translate';
import { MenuButton } from '@/component/choice/MenuButton';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { changeFeedNoticeLang, feedNoticeLang } from '@/community/posts/feedNoticeLang';

/** In which language the user reads what the exchange has to say: more is told in some than in others. */
export const NoticeLanguage = () => {
  const st = useStr();
  const locale = useLocale();
  const chosen = useSlice(feedNoticeLang);
  const languages = AppLangConfig.getSupportLanguageItems().map(({ key, title }) => ({ id: key, title }));
  // Without a separate choice, notices follow the app's language, even if that changes later.
  const read = chosen || locale;
  // A language missing from the supported ones is shown by its bare key, so the button has a name
  // to show.
  const language = languages.find(({ id }) => id === read)?.title ?? read;
  return (
    <View style={{ alignItems: 'flex-start', paddingHorizontal: 16, paddingVertical: 8 }}>
      <MenuButton
        text={st('posts_notice_in', { language })}
        onPress={() =>
          showChoice({
            title: st('posts_notice_language'),
            items: [{ id: '', title: st('posts_notice_own') }, ...languages],
            chosen,
            onChoose: changeFeedNoticeLang,
          })
        }
      />
    </View>
  );
};
