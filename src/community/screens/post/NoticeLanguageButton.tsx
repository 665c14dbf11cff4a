import { View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { useNoticeLanguage } from '@/community/posts/useNoticeLanguage';
import { MenuButton } from '@/component/choice/MenuButton';

/** Chooses the language of announcements, as some languages have more of them than others. */
export const NoticeLanguageButton = () => {
  const st = useStr();
  const locale = useLocale();
  const { chosen, nameOf, choose } = useNoticeLanguage({
    title: st('posts_notice_language'),
    own: st('posts_notice_own'),
  });
  return (
    <View style={{ alignItems: 'flex-start', paddingHorizontal: 16, paddingVertical: 8 }}>
      <MenuButton
        // An empty choice stands for the app's own language.
        text={st('posts_notice_in', { language: nameOf(chosen || locale) })}
        onPress={choose}
      />
    </View>
  );
};
