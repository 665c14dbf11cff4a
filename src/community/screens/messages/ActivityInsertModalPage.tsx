/*
 * Shows a promotion as a centred dialog with an optional picture, a title, optional text and a row
 * of buttons, and a close button on top. Showing it also records the pop-up for the given user.
 * Cancelling, closing and pressing a button all call onDone, and a button with a link opens it
 * afterwards.
 */
import X from 'lucide-react-native/icons/x';
import { useEffect } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { markPopUpShown, type PopUp } from '@/community/messages/popUps';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openActivity } from '@/component/link/openActivity';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { DecorativeImage } from '@/component/picture/DecorativeImage';

/** A pop-up has one or two buttons: "2_1" is the first of two. The last one is the primary button. */
type Position = '1_1' | '2_1' | '2_2';
/**
 * For one button the result is '1_1'; for two, index 0 gives '2_1' and index 1 gives '2_2'. Any
 * later index would give '2_2' as well.
 */
const positionOf = (index: number, count: number): Position => {
  if (count === 1) return '1_1';
  return index === 0 ? '2_1' : '2_2';
};

/**
 * Only the first of two buttons gets the default look, so a lone button is primary. The equal flex
 * values make two buttons share the row's width evenly.
 */
const ActivityInsertModalAction = ({
  onPress,
  actionPosition,
  title,
}: {
  onPress: () => void;
  actionPosition: Position;
  title: string;
}) => (
  <VButton
    type={actionPosition === '2_1' ? VButtonType.default : VButtonType.primary}
    text={title}
    onPress={onPress}
    style={{ flex: 1 }}
  />
);

/** Close button with its own background, so that it is visible on any picture. */
const PushModalCloseButton = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity aria-label={st('common_close')} onPress={onPress} style={style.close}>
      <View style={style.circle}>
        <X size={16} strokeWidth={2.5} color={accent} />
      </View>
    </TouchableOpacity>
  );
};

const Content = ({ data, onDone }: Omit<Props, 'userId'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { id, title, content, image, url } = data;
  // The owner is told that the dialog is done before the link is opened. An action without a link
  // only closes the dialog.
  const closeAndOpen = (target?: string) => {
    onDone();
    if (target) openActivity({ url: target, activityId: id, placement: 'popup' });
  };
  // Without buttons from the server, "Got it" closes the pop-up, and opens its link if there is one.
  const actions = data.actions.length ? data.actions : [{ title: st('got_it_title'), url }];
  // The id of the heading comes from a hook called inside this JSX, so the heading must not become
  // conditional: hooks have to run in the same order on each render.
  return (
    <ScrollView showsVerticalScrollIndicator={false}>
      {image !== undefined && <DecorativeImage source={image} contentFit="cover" style={style.picture} />}
      <View style={style.words}>
        <Text id={useDialogTitleId()} role="heading" style={style.title}>
          {title}
        </Text>
        {content !== undefined && <Text style={style.text}>{content}</Text>}
      </View>
      <View style={style.actions}>
        {actions.map((action, index) => (
          <ActivityInsertModalAction
            key={action.title}
            title={action.title}
            actionPosition={positionOf(index, actions.length)}
            onPress={() => closeAndOpen(action.url)}
          />
        ))}
      </View>
    </ScrollView>
  );
};

interface Props {
  data: PopUp;
  /** User for whom the pop-up is stored as shown. */
  userId: string | undefined;
  /**
   * This component keeps no open state of its own, so the owner has to stop rendering it when this
   * is called.
   */
  onDone: () => void;
}

/** Dialog with a promotion. */
export const ActivityInsertModalPage = ({ data, userId, onDone }: Props) => {
  // Runs after the pop-up is first rendered, and again if the user or the data object changes.
  // Dependencies are compared by identity, so the owner should pass the same object on each
  // render.
  useEffect(() => markPopUpShown(data, userId), [data, userId]);
  return (
    <CenterDialog theme={useTheme()} onCancel={onDone}>
      <Content data={data} onDone={onDone} />
      <PushModalCloseButton onPress={onDone} />
    </CenterDialog>
  );
};

/**
 * The close button can be pressed on 48 by 48, but its visible circle is only 28 wide, which
 * leaves (48 - 28) / 2 = 10 of invisible target on each side.
 */
const styles = createStyles((t) => ({
  picture: { width: '100%', aspectRatio: 16 / 9 },
  words: { gap: 8, padding: 24 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
  close: {
    position: 'absolute',
    top: 0,
    end: 0,
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
  circle: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  actions: { flexDirection: 'row', gap: 12, paddingHorizontal: 24, paddingBottom: 24 },
}));
