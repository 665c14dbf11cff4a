/*
 * Lays out a post or comment: the author's picture beside a column with name, age and menu button,
 * then the optional reply note, title, text and children. The translation hook works on the text,
 * and its result takes the place of the original, with a note below it. The translation is started
 * from the menu, which gets the hook's callback. The delete permission decides, together with the
 * text, whether there is a menu button at all.
 */
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDeletePermission } from '@/community/moderation';
import { isolatedName } from '@/community/people/isolatedName';
import type { Person } from '@/community/people/person';
import type { Target } from '@/community/reactions/targets';
import { useGoogleTranslate } from '@/community/reactions/useGoogleTranslate';
import { useAgeText } from '@/community/views/useAgeText';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';
import { CoinMentionText } from './CoinMentionText';
import { FoldableText } from './FoldableText';
import { openTextMenu } from './openTextMenu';

interface Props {
  /**
   * Goes to the menu, which takes its title from the kind of target and deletes this target on
   * request.
   */
  target: Target;
  /**
   * The id decides the delete permission and which page the name opens.
   */
  author: Person;
  /** Shows the tag "Author", as this user also wrote the commented post, or owns the discussed bot. */
  hasAuthorTag?: boolean;
  /** Milliseconds. */
  time: number;
  /** Shown above the text. */
  title?: string;
  /**
   * May be empty. The menu button then appears only if the user may delete the text, as there is
   * nothing to copy or translate.
   */
  text: string;
  /** Shows long texts in full. */
  isWhole?: boolean;
  /** Name of the author to whom this comment replies. */
  repliedName?: string;
  /** Size of the author's picture. */
  size?: number;
  /** Shown below the text. */
  children?: ReactNode;
}

/** Enlarges the touch area of a line of 20 points to 44. */
const nameHitSlop = { top: 12, bottom: 12 };

/** Layout of posts and comments: author, time, menu and text. */
export const UserText = (props: Props) => {
  const {
    target,
    author,
    hasAuthorTag = false,
    time,
    title,
    text,
    isWhole,
    repliedName,
    size = 28,
    children,
  } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const ageText = useAgeText();
  // Any value but 'no' brings the delete action into the menu. 'own' also takes out the translate
  // action.
  const deletePermission = useDeletePermission(author.id);
  // An empty `translatedContent` means that there is no translation, so the original is shown. The
  // title is not passed here and stays in its own language. The menu copies `text`, so copying
  // gives the original even while a translation is shown.
  const { translatedContent, translating, onPressTranslate } = useGoogleTranslate(text);
  // Also replaces an empty `repliedName`. If that prop is undefined, the reply note is left out
  // instead.
  const unknownName = st('community_somebody');
  // With `||`, a name that comes out empty gets the substitute too, which `??` would let through.
  // The menu button's label contains this name, so screen readers can tell the menus in a list
  // apart.
  const name = isolatedName(author.name) || unknownName;
  // For authors without a page, the name is a disabled button with the role 'none', so that it
  // isn't announced as a link.
  const hasPage = author.isExpert;
  return (
    <View style={style.row}>
      <UserAvatar person={author} size={size} />
      <View style={style.column}>
        <View style={style.head}>
          <View style={style.who}>
            <TouchableOpacity
              disabled={!hasPage}
              hitSlop={nameHitSlop}
              role={hasPage ? 'link' : 'none'}
              onPress={() => navigateTo('KolPage', { kolUserId: author.id })}
              style={style.nameButton}
            >
              <Text style={style.name} numberOfLines={1}>
                {name}
              </Text>
            </TouchableOpacity>
            {hasAuthorTag && <TagView style={style.tag}>{st('community_author')}</TagView>}
            <Text style={style.time}>{ageText(time)}</Text>
          </View>
          {(text !== '' || deletePermission !== 'no') && (
            <TouchableOpacity
              aria-label={st('community_menu', { name })}
              onPress={() =>
                openTextMenu({
                  target,
                  text,
                  deletePermission,
                  // Users need no translation of their own texts.
                  onTranslate: deletePermission === 'own' ? undefined : onPressTranslate,
                })
              }
              style={style.menu}
            >
              <Ellipsis size={16} color={secondary} />
            </TouchableOpacity>
          )}
        </View>
        {repliedName !== undefined && (
          <Text style={style.note}>
            {st('community_answers', { name: isolatedName(repliedName) || unknownName })}
          </Text>
        )}
        {title !== undefined && title !== '' && (
          <CoinMentionText
            role="heading"
            text={title}
            numberOfLines={isWhole ? undefined : 3}
            style={style.title}
          />
        )}
        <FoldableText text={translatedContent || text} isWhole={isWhole} />
        {(translating || translatedContent !== '') && (
          <Text style={style.note}>{st(translating ? 'community_translating' : 'community_translated')}</Text>
        )}
        {children}
      </View>
    </View>
  );
};

/**
 * The menu button is 44 points high for touch, but its vertical margins of -8 leave 28 in the
 * layout, the minimum height of `head`, so it doesn't make the row taller. The icon of 16 points
 * has 14 free on either side, and the end margin of -14 brings it flush with the edge of the
 * column.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  column: { flex: 1, minWidth: 0 },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 28 },
  who: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 6 },
  nameButton: { flexShrink: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  // Also readable on filled backgrounds.
  tag: { color: t.accentSub, backgroundColor: t.frame },
  title: { paddingBottom: 4, ...font.large, fontWeight: '600', color: t.accent },
  time: { flexShrink: 0, ...font.label, color: t.secondary },
  menu: {
    width: 44,
    height: 44,
    marginVertical: -8,
    marginEnd: -14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  note: { ...font.label, color: t.secondary },
}));
