/*
 * Asks before a post or comment is deleted, then sends the deletion together with the chosen
 * measures. Nothing is sent until the alert answers true, and `onDeleted` follows only once the
 * deletion was accepted.
 */
import { View } from 'react-native';
import { $st } from '@/base/texts/translate';
import type { DeletePermission } from '@/community/moderation';
import { deleteText } from '@/community/reactions/deleteText';
import type { Target } from '@/community/reactions/targets';
import { AlertOb } from '@/component/alert/AlertOb';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';

/** Deletes a text after a confirmation. Moderators who can also ban its author can choose measures against them. */
export const confirmDelete = (target: Target, permission: DeletePermission, onDeleted?: () => void) => {
  // A plain object that the checkboxes write to and that is read after the confirmation. Without
  // the checkboxes both values stay false, so no measure is requested.
  const measures = { isAllDeleted: false, isSilenced: false };
  const children = permission === 'moderatorWithBan' && (
    <View style={{ gap: 16, paddingTop: 8 }}>
      <UncontrolledCheckbox
        label={$st('community_delete_all')}
        onChange={(isTicked) => {
          measures.isAllDeleted = isTicked;
        }}
      />
      <UncontrolledCheckbox
        label={$st('community_silence')}
        onChange={(isTicked) => {
          measures.isSilenced = isTicked;
        }}
      />
    </View>
  );
  // Selects the title only. The explanation below it is the same for posts and comments.
  const isComment = target.kind === 'comment';
  AlertOb({
    title: $st(isComment ? 'feed_detail_comment_delete' : 'community_delete_post'),
    content: $st('feed_detail_comment_delete_tips'),
    children,
    okText: $st('word_delete'),
  }).subscribe((isConfirmed) => {
    // Cancelling or closing the alert ends here, and ticked measures are dropped with it.
    if (!isConfirmed) return;
    void deleteText(target, measures).then(({ status }) => status === 'accepted' && onDeleted?.());
  });
};
