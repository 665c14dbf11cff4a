import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useComments } from '@/community/reactions/comments';
import type { Topic } from '@/community/reactions/targets';
import { PagedRows } from '@/component/list/PagedRows';
import { CommentRow } from './CommentRow';

interface Props {
  topic: Topic;
  /** Author of the post, whose comments are marked. */
  authorId?: string;
  /** New comments are disabled. */
  isClosed?: boolean;
}

/** All comments, the newest first. They scroll with the surrounding page. */
export const Comments = ({ topic, authorId, isClosed }: Props) => {
  const st = useStr();
  const pages = useComments(topic, usePageActive());
  return (
    <View style={{ gap: 8 }}>
      <PagedRows pages={pages} emptyState={st('comment_no_data_tips')} isSection>
        {(comment) => (
          <CommentRow
            key={comment.id}
            topic={topic}
            comment={comment}
            authorId={authorId}
            isClosed={isClosed}
          />
        )}
      </PagedRows>
    </View>
  );
};
