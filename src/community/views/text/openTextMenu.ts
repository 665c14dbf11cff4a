/*
 * Collects the actions that apply to a post or comment and shows them as a menu. An action that
 * doesn't apply is left out, not disabled. The caller's additional actions stand before the delete
 * action, which comes last.
 */
import Copy from 'lucide-react-native/icons/copy';
import Languages from 'lucide-react-native/icons/languages';
import Trash from 'lucide-react-native/icons/trash-2';
import { $st } from '@/base/texts/translate';
import type { DeletePermission } from '@/community/moderation';
import type { Target } from '@/community/reactions/targets';
import type { SheetMenuItem } from '@/component/sheet/ActionsSheet';
import { showActions } from '@/component/sheet/showActions';
import { copyText } from '@/component/toast/copyText';
import { confirmDelete } from './confirmDelete';

interface Menu {
  target: Target;
  /**
   * An empty text removes the copy and translate actions, even if `onTranslate` is given.
   */
  text: string;
  /** Result of `useDeletePermission`. */
  deletePermission: DeletePermission;
  /**
   * Called after an accepted deletion, not when the menu closes.
   */
  onDeleted?: () => void;
  onTranslate?: () => void;
  /** Additional actions. */
  more?: readonly SheetMenuItem[];
}

/** Menu with the actions that the user can take on a text. */
export const openTextMenu = ({ target, text, deletePermission, onDeleted, onTranslate, more = [] }: Menu) => {
  const copy = () => copyText(text);
  // With an empty text, the permission 'no' and no additional actions, this list would be empty.
  // `UserText` hides its menu button in that case.
  showActions($st(target.kind === 'comment' ? 'community_comment' : 'community_post'), [
    ...(text ? [{ key: 'copy', title: $st('community_copy'), icon: Copy, run: copy }] : []),
    ...(text && onTranslate
      ? [{ key: 'translate', title: $st('community_translate'), icon: Languages, run: onTranslate }]
      : []),
    ...more,
    ...(deletePermission === 'no'
      ? []
      : [
          {
            key: 'delete',
            title: $st('word_delete'),
            icon: Trash,
            isFinal: true,
            // Only opens the confirmation. The permission goes along as it decides whether
            // measures against the author are offered.
            run: () => confirmDelete(target, deletePermission, onDeleted),
          },
        ]),
  ]);
};
