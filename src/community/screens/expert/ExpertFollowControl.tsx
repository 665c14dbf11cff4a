/*
 * Switches between two states by `expert.followed`: a single follow button, or a row with a button
 * to unfollow and a bell for notifications. It changes nothing locally, but calls the follow
 * functions and relies on a new `expert` from its parent to show the other state.
 */
import Bell from 'lucide-react-native/icons/bell';
import BellOff from 'lucide-react-native/icons/bell-off';
import { View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { type Expert, expertLockKey } from '@/community/people/expert';
import { useKolNotificationStatus } from '@/community/people/expertNotifications';
import { followKol, unFollowKol } from '@/community/people/following';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { AlertOb } from '@/component/alert/AlertOb';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openLazySheet } from '@/component/sheet/openLazySheet';

/**
 * Passed to `unFollowKol` as a function, not called on press here. It uses `$st` because it runs
 * outside rendering, where the hook `useStr` isn't allowed.
 */
const confirmUnfollow = () =>
  AlertOb({
    title: $st('expert_cancel_follow_dialog_title_1'),
    content: $st('expert_cancel_follow_dialog_content_1'),
    cancelText: $st('discard_title'),
    okText: $st('confirm_title'),
  });

const openNotificationSettings = (expert: Expert) =>
  openLazySheet(() => import('./ExpertNotificationSheet'), { expert });

const PushButton = ({ expert }: { expert: Expert }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const { data } = useKolNotificationStatus(expert.id, expert.followed);
  // Unknown settings may be on.
  const isOn = !data || Object.values(data).some((push) => push !== false);
  // One setting that isn't `false` is enough for the plain bell, and a missing value counts as on.
  // The crossed-out bell needs loaded settings that are all `false`.
  const Icon = isOn ? Bell : BellOff;
  return (
    <TouchableOpacity
      aria-label={st(isOn ? 'kol_pushes_on' : 'kol_pushes_off')}
      onPress={() => openNotificationSettings(expert)}
      style={style.bell}
    >
      <Icon size={20} color={isOn ? accent : secondary} />
    </TouchableOpacity>
  );
};

/** Button to follow an expert. Followers can unfollow and change their notifications. */
export const ExpertFollowControl = ({ expert }: { expert: Expert }) => {
  const st = useStr();
  const style = useStyle(styles);
  const isBusy = useBusy(expertLockKey(expert.id));
  // This return has to come after the hooks above, which must run in the same order in both
  // states. It also means that `PushButton`, and with it the query for the settings, is mounted
  // for followers only.
  if (!expert.followed)
    return (
      <VButton
        type={VButtonType.primary}
        text={st('kol_follow')}
        loading={isBusy}
        onPress={withSignInCheck(() => void followKol(expert))}
      />
    );
  // Only following is wrapped in the sign-in check; unfollowing asks for confirmation instead.
  return (
    <View style={style.row}>
      <VButton
        text={st('kol_following')}
        loading={isBusy}
        onPress={() => void unFollowKol(expert, confirmUnfollow)}
        style={style.button}
      />
      <PushButton expert={expert} />
    </View>
  );
};

/**
 * The bell keeps its fixed 48 by 48 size, and the button beside it takes the remaining width.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
  bell: {
    width: 48,
    height: 48,
    borderRadius: corner.control,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
}));
