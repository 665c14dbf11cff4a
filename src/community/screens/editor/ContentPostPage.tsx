/*
 * Holds the title, text, pictures and attachments of one draft in local state and hands them to
 * `publishDraft` when the user presses Publish. An accepted draft yields an id, and storing that
 * id first lifts the guard against leaving and then, in an effect, replaces this page with the
 * page of the new post. A rejected draft yields no id, so the state and the guard stay as they
 * were. Whether the route names a bot decides most differences: the header title, the title field,
 * the picture limit, the attach button and the kind of page opened at the end.
 */
import { StackActions, useNavigation } from '@react-navigation/native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Paperclip from 'lucide-react-native/icons/paperclip';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Text, type TextInput, View } from 'react-native';
import { useAccountAvatar, useAccountInfoNameID } from '@/account/state/accountHooks';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { toBotReference } from '@/bot/published/publishedBot';
import { isolatedName } from '@/community/people/isolatedName';
import type { Attachment } from '@/community/posts/postContent';
import { sendingWarning } from '@/community/views/confirmLeave';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { BaseTextField } from '@/component/form/BaseTextField';
import { TextCount } from '@/component/form/TextCount';
import { FormPage } from '@/component/page/FormPage';
import { PageHeader } from '@/component/page/PageHeader';
import type { PickedPicture } from '@/component/picture/pickPictures';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { DraftPictures } from './DraftPictures';
import { publishDraft } from './publishDraft';
import { getActionPublishTips } from './publishTips';

/**
 * The field itself enforces this limit and the one below through `maxLength`, so `send` doesn't
 * check lengths again.
 */
const maxTitleLength = 80;
/**
 * The counter appears only beyond half of this: it is hidden at 2500 characters and shown from
 * 2501.
 */
const maxTextLength = 5000;
/**
 * Both the initial height of the text field and its lower bound. Content 100 high keeps the field
 * at 176, while content 300 high makes it 300.
 */
const minFieldHeight = 176;
/** Maximum for posts below a bot. Other posts can have only one picture. */
const maxPictures = 9;

interface AttachedProps {
  attachment: Attachment;
  onRemove: () => void;
}

/**
 * Keeps no state: the page owns the attachment, and the row disappears once `onRemove` has cleared
 * it there. A long name is cut to one line, so the remove button keeps its place at the end.
 */
const AttachmentRow = ({ attachment: { name }, onRemove }: AttachedProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.attached}>
      <Paperclip size={16} color={secondary} />
      <Text numberOfLines={1} style={style.attachedName}>
        {name}
      </Text>
      <TouchableOpacity
        aria-label={st('editor_remove_attached', { name })}
        onPress={onRemove}
        style={style.remove}
      >
        <X size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * Editor for community posts. With a bot, the user writes a comment instead, which appears below that published bot and has no
 * title or attachments. Asks before a draft is discarded.
 */
export default function ContentPostPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accentSub, green } = useTheme();
  const navigation = useNavigation();
  const { nickname = '' } = useAccountInfoNameID();
  const avatar = useAccountAvatar();
  // `action` and `feedId` are set if the user explains an action on their own published bot to the users who copy it: the action,
  // such as "close", and the id of its entry in the bot's feed.
  const { feedId, action, picture, ...botParams } = useParams('ContentPostPage') ?? {};
  // Built from the route parameters that remain after `feedId`, `action` and `picture` are taken
  // out. The rest of the page only tests whether it is set, and passes it on to `publishDraft`.
  const bot = toBotReference(botParams);
  // Texts for the action. Undefined if it has none of its own: the general ones below are then shown.
  const tips = getActionPublishTips(action, st);

  // Refers to the text field, not to the title above it, so typing starts in the text in both
  // modes.
  const field = useRef<TextInput>(null);
  // The empty dependency list makes this run on mount only. Running it after later renders would
  // pull the focus out of the title while the user types there.
  useEffect(() => field.current?.focus(), []);
  // Stays empty for a comment on a bot, as the title field isn't rendered then.
  const [title, setTitle] = useState('');
  const [text, setText] = useState('');
  const [height, setHeight] = useState(minFieldHeight);
  // The picture from the route is only the initial value. The user can remove it like any other,
  // and it counts towards the limit.
  const [pictures, setPictures] = useState<readonly PickedPicture[]>(picture ? [picture] : []);
  // A post can have one main attachment, such as a bot of the user, and one link.
  const [attached, setAttached] = useState<{ main?: Attachment; link?: Attachment }>({});
  const [isSending, setSending] = useState(false);
  // Set once a draft has been accepted. It both lifts the guard against leaving and triggers the
  // navigation, so it has to be state: a ref wouldn't cause the render that these need.
  const [publishedId, setPublishedId] = useState<string>();

  const { main, link } = attached;
  // Wider than the condition of the Publish button: a title or a link alone can't be published,
  // but is still worth a question before it is lost. Text of nothing but spaces counts as empty.
  const hasContent = Boolean(title.trim() || text.trim() || pictures.length || main || link);
  useConfirmLeave(hasContent && publishedId === undefined, isSending ? sendingWarning() : undefined);
  // An effect event reads the current `bot` and `navigation` without making them dependencies, so
  // the effect below reruns only when the id changes. `replace` takes the editor off the stack, so
  // going back from the post doesn't return to a draft that is already published.
  const openPublishedPost = useEffectEvent((contentId: string) =>
    navigation.dispatch(
      StackActions.replace('IdeaDetailPage', { type: bot ? 'order_feed' : 'kol_content_info', contentId }),
    ),
  );
  // In an effect, as `useConfirmLeave` prevents leaving until this render.
  useEffect(() => {
    // The id is undefined on mount and stays so after a rejected attempt, and neither may
    // navigate.
    if (publishedId !== undefined) openPublishedPost(publishedId);
  }, [publishedId]);

  // While this waits, the button shows its loading state and the guard uses the warning about
  // sending. The values sent are those of the render in which the button was pressed.
  const send = async () => {
    setSending(true);
    // Unused attachment slots are filtered out, so `attached` holds zero to two entries, with the
    // main one first. The text is passed as typed: `publishDraft` trims the end of a comment
    // itself.
    const id = await publishDraft({
      title,
      text,
      pictures,
      attached: [main, link].filter((attachment) => attachment !== undefined),
      bot,
      feedId,
    });
    // React batches this with the update below, so the end of sending and the new id arrive in the
    // same render.
    setSending(false);
    // Undefined if the post wasn't accepted. The draft then stays.
    setPublishedId(id);
  };
  // The sheet's module is imported only when the user asks for it, which keeps it out of the
  // initial load of the editor.
  const openAttachSheet = () =>
    openLazySheet(() => import('./AttachSheet'), {
      // Choosing a second attachment of the same kind replaces the first, while the other kind is
      // kept.
      onChoose: (kind: 'main' | 'link', chosen: Attachment) => setAttached({ ...attached, [kind]: chosen }),
    });
  // The banner depends on `action`, not on `tips`: an action without texts of its own still gets
  // the banner, with the general sentence and no highlighted part. The text field doesn't scroll;
  // the box around it grows with the content and the whole page scrolls instead. The attach button
  // goes away once both slots are filled and returns when either is cleared.
  return (
    <FormPage
      contentContainerStyle={style.content}
      header={
        <PageHeader
          title={st(bot ? 'editor_title_bot' : 'editor_title')}
          end={
            <VButton
              type={VButtonType.primary}
              text={st('editor_publish')}
              loading={isSending}
              // A title or a link alone isn't enough.
              disabled={!text.trim() && !pictures.length && !main}
              onPress={() => void send()}
              style={style.publish}
              textStyle={style.publishText}
            />
          }
        />
      }
    >
      {action !== undefined && (
        <View style={style.banner}>
          <CircleCheck size={24} color={green} />
          <Text style={style.bannerText}>
            {tips && <Text style={{ color: green }}>{`${tips.highlightText}  `}</Text>}
            {tips?.normalText ?? st('CopyPost_tips_content')}
          </Text>
        </View>
      )}
      <View style={style.author}>
        <UserAvatar person={{ avatar, isExpert: false }} size={36} />
        <Text numberOfLines={1} style={style.name}>
          {isolatedName(nickname) || st('editor_you')}
        </Text>
      </View>
      <View>
        {!bot && (
          <View style={style.titleBox}>
            <BaseTextField
              aria-label={st('editor_field_title')}
              placeholder={st('editor_field_title')}
              value={title}
              maxLength={maxTitleLength}
              onChangeText={setTitle}
              style={style.title}
            />
          </View>
        )}
        <View style={{ height }}>
          <BaseTextField
            ref={field}
            multiline
            aria-label={st('editor_field_text')}
            placeholder={tips?.placeholderText ?? st('editor_field_text')}
            value={text}
            maxLength={maxTextLength}
            onChangeText={setText}
            scrollEnabled={false}
            onContentSizeChange={({ nativeEvent }) =>
              setHeight(Math.max(minFieldHeight, nativeEvent.contentSize.height))
            }
            style={style.text}
          />
        </View>
      </View>
      {text.length > maxTextLength / 2 && <TextCount text={text} maxLength={maxTextLength} />}
      {main && (
        <AttachmentRow attachment={main} onRemove={() => setAttached({ ...attached, main: undefined })} />
      )}
      {link && (
        <AttachmentRow attachment={link} onRemove={() => setAttached({ ...attached, link: undefined })} />
      )}
      <DraftPictures pictures={pictures} maxPictures={bot ? maxPictures : 1} onChange={setPictures} />
      {!bot && !(main && link) && (
        <TouchableOpacity onPress={openAttachSheet} style={style.attach}>
          <Paperclip size={20} color={accentSub} />
          <Text style={style.attachText}>{st('editor_attach')}</Text>
        </TouchableOpacity>
      )}
    </FormPage>
  );
}

/**
 * The corner radii of the pills are half their minimum height, 22 for 44 and 24 for 48, which
 * makes their ends fully round. `attached` has padding only at its start, as the 44 wide remove
 * button already leaves 14 on each side of its 16 wide icon.
 */
const styles = createStyles((t) => ({
  publish: { minHeight: 44, marginEnd: 16, paddingVertical: 4, borderRadius: 22 },
  publishText: { fontSize: 14 },
  content: { padding: 16, gap: 12 },
  banner: {
    flexDirection: 'row',
    gap: 12,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  bannerText: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  author: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  titleBox: { height: 44 },
  title: { fontSize: 20, fontWeight: '600' },
  text: { paddingTop: 8, ...font.large, textAlignVertical: 'top' },
  attached: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingStart: 16,
    borderRadius: 22,
    backgroundColor: t.bgSub,
  },
  attachedName: { flex: 1, ...font.body, color: t.accent },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  attach: {
    alignSelf: 'flex-start',
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderRadius: 24,
    backgroundColor: t.bgSub,
  },
  attachText: { flexShrink: 1, ...font.body, color: t.accentSub },
}));
