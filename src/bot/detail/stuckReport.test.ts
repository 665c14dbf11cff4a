import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { problemOfReport, reportStuckOrder } from './stuckReport';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());
beforeEach(() => setDependenciesForTests(sandbox.origin, signedIn));

const image = { data: 'data:image/jpeg;base64,AAAA', size: 3 };
const report = {
  orderId: '7',
  images: [image],
  contactKind: 'email' as const,
  contact: 'me@example.org',
  description: 'It has not traded since noon',
};

test.each([
  [{ images: [], contact: '', description: '' }, 'grid_order_stuck_image_required'],
  [{ contact: ' ', description: '' }, 'grid_order_stuck_error_empty_contact'],
  [{ description: ' ' }, 'grid_order_stuck_error_empty_description'],
  // An image can have up to 5 MB.
  [{ images: [image, { ...image, size: 6_000_000 }] }, 'grid_order_stuck_file_size'],
  [{}, undefined],
])('returns the first error of a report: %j', (part, problem) => {
  expect(problemOfReport({ ...report, ...part })).toBe(problem);
});

test('sends a report with images, and rejects other files and unknown bots', async () => {
  // The sandbox's test user has running bots from the start.
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running' }));
  const own = { ...report, orderId: orders[0]?.id ?? '' };
  expect(await reportStuckOrder(own)).toMatchObject({ status: 'accepted' });
  // `done`: one image was uploaded before the rejection. The code means that a file isn't an image.
  expect(await reportStuckOrder({ ...own, images: [image, { ...image, data: 'text' }] })).toMatchObject({
    status: 'rejected',
    done: 1,
    error: { code: -20_003 },
  });
  // The image was uploaded, but the user has no such bot.
  expect(await reportStuckOrder({ ...report, orderId: '1' })).toMatchObject({ status: 'rejected', done: 1 });
});
