import { firstValueFrom, map, type Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { findCreatedRecord } from '@/change/recovery/findCreatedRecord';
import { reportPostOutcome } from '@/community/reactions/errorTexts';
import type { PickedPicture } from '@/component/picture/pickPictures';
import {
  type Data,
  defineRecord,
  id as idField,
  requireList,
  text as textField,
  time,
} from '@/network/answer/fields';
import { hosts, omitEmptyFields, readCreatedId, sendChange } from '@/network/request/requests';
import { requestPosts } from './postRequests';
import { uploadPicture } from './uploadPicture';

/** Something that the author attaches to a post. */
export interface Attachment {
  id: string;
  name: string;
  /** Requests the fields that the attachment adds to the post. Created by the functions in `writeAttachment.ts`. */
  writeAttachment: () => Observable<Data>;
}

export interface Draft {
  title: string;
  text: string;
  picture?: PickedPicture;
  attached: readonly Attachment[];
}

/** Reads the fields by which a post is found after a lost response. */
const parseSentPost = defineRecord({
  content_id: idField(),
  client_order_id: textField(),
  timestamp: time(),
  kol_user_id: textField(),
  content: textField(),
  title: textField(),
  image: textField(),
});

/** Publishes a post. */
export const postContent = ({ title, text, picture, attached }: Draft) =>
  change({
    lockKey: 'community/post',
    kind: 'community.write',
    // Identifies a retry. As plain data, it can't contain the picture or attachments, so the steps below use those of the draft.
    choice: {
      content: text.trimEnd(),
      title: title.trim(),
      picture: picture && [picture.filename, picture.size],
      attached: attached.map(({ id }) => id),
    },
    precondition: noPrecondition('creates a post'),
    steps: async ({ content, title: name }, { send }) => {
      const image = picture && (await firstValueFrom(uploadPicture(picture)));
      const post: Data = { content, ...omitEmptyFields({ title: name, image }) };
      for (const { writeAttachment } of attached)
        Object.assign(post, await firstValueFrom(writeAttachment()));
      const kol_id = accountInfo.read().userId;
      return send(
        (requestId) =>
          sendChange(`${hosts().kolApiHost}/content`, post, { once: requestId }).pipe(
            map(readCreatedId('content_id')),
          ),
        (sentRequest) =>
          requestPosts('kol_content_list', { kol_id }).pipe(
            map((response) =>
              findCreatedRecord(
                requireList(response, 'results').map(({ result }) => parseSentPost(result)),
                sentRequest,
                { id: 'content_id', requestId: 'client_order_id', time: 'timestamp' },
                // `undefined` matches any title.
                { kol_user_id: kol_id, content, title: name || undefined, image },
              ),
            ),
          ),
      );
    },
    onOutcome: reportPostOutcome(),
  });
