import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useComments } from '@/community/reactions/comments';
import type { Topic } from '@/community/reactions/targets';
import { PagedRows } from '@/component/list/PagedRows';
import { CommentRow } from './CommentRow';

interface Props {
  topic: Topic;
  /** Whose comments bear a mark. */
  authorId?: string;
  /** Nobody may comment any more. */
  isClosed?: boolean;
}

/** All comments on something, the newest first. They scroll with the page around them. */
export const Comments = ({ topic, authorId, isClosed }: Props) => {
  const st = useStr();
  const pages = useComments(topic, usePageActive());
  return (
    <View style={{ gap: 8 }}>
      <PagedRows pages={pages} none={st('comment_no_data_tips')} isPart>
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
