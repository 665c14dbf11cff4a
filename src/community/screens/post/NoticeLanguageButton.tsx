import { View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { useNoticeLanguage } from '@/community/posts/useNoticeLanguage';
import { MenuButton } from '@/component/choice/MenuButton';

/** In which language the user reads what the exchange has to say: more is told in some than in others. */
export const NoticeLanguageButton = () => {
  const st = useStr();
  const locale = useLocale();
  const { chosen, nameOf, choose } = useNoticeLanguage({
    title: st('posts_notice_language'),
    own: st('posts_notice_own'),
  });
  return (
    <View style={{ alignItems: 'flex-start', paddingHorizontal: 16, paddingVertical: 8 }}>
      <MenuButton text={st('posts_notice_in', { language: nameOf(chosen || locale) })} onPress={choose} />
    </View>
  );
};
