// Simulates the service for encrypted documents.

import { fail } from '../../core/envelope';
import type { Service } from '../../core/service';
import { authenticatedRoute } from '../../exchange/services/authenticatedRoute';
import { receiveFile, sendFile, startDownload, startUpload, uploadLimit } from './sensitiveFiles';

interface ByIdRoute {
  Params: { id: string };
}
const expiredResponse = fail(403, 'this address has been used, or is too old');

/** Encrypted documents that only their owner can read. */
export const sensitiveFileService: Service = {
  hosts: ['balanceApiHostV2'],
  register: (app, world) => {
    app.post('/sensitive_file/pre_upload/', authenticatedRoute(world, startUpload));
    app.post('/sensitive_file/url/', authenticatedRoute(world, startDownload));

    // The id in the URL replaces the sign-in. It permits one transfer within minutes.
    // Encrypted content can arrive with any content type.
    app.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, bytes, done) => done(null, bytes));
    app.put<ByIdRoute & { Body: unknown }>(
      '/sensitive_file/content/:id',
      { bodyLimit: uploadLimit },
      ({ params, body }, reply) => {
        // Empty and JSON bodies aren't parsed into a buffer. The length check rejects them.
        const content = Buffer.isBuffer(body) ? body : Buffer.alloc(0);
        const result = receiveFile(world, params.id, content);
        if (result === 'stored') return reply.code(200).send();
        return result === 'gone'
          ? reply.code(403).send(expiredResponse)
          : reply.code(400).send(fail(400, 'the file has another length than was said'));
      },
    );
    app.get<ByIdRoute>('/sensitive_file/content/:id', ({ params }, reply) => {
      const bytes = sendFile(world, params.id);
      if (!bytes) return reply.code(403).send(expiredResponse);
      return reply.type('application/octet-stream').header('cache-control', 'no-store').send(bytes);
    });
  },
};
