import { createReadStream } from 'node:fs';
import type { FastifyInstance } from 'fastify';
import { notFound } from './answers';
import type { Media } from './Media';

/** Serves the files under `media/` without a token. Supports ranges, which video and audio players request. */
export function serveMedia(server: FastifyInstance, media: Media): void {
  server.get<{ Params: { name: string } }>('/media/:name', async (request, reply) => {
    const file = media.find(request.params.name) ?? notFound('No such file');
    reply.headers({
      'content-type': file.mime.startsWith('text/') ? `${file.mime}; charset=utf-8` : file.mime,
      'accept-ranges': 'bytes',
      'cache-control': 'max-age=3600',
      'x-content-type-options': 'nosniff',
    });
    const range = readRange(request.headers.range, file.size);
    if (range === 'outside') {
      return reply
        .code(416)
        .headers({ 'content-range': `bytes */${file.size}`, 'content-length': 0 })
        .send();
    }
    const { start, end } = range ?? { start: 0, end: file.size - 1 };
    reply.header('content-length', end - start + 1);
    if (range) reply.code(206).header('content-range', `bytes ${start}-${end}/${file.size}`);
    if (file.size === 0) return reply.send();
    return reply.send(createReadStream(file.path, { start, end }));
  });
}

/** The requested range, or null for the whole file. Formats that the app doesn't use count as the whole file. */
function readRange(header: string | undefined, size: number): { start: number; end: number } | 'outside' | null {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!from && !to) return null;
  const lastByte = size - 1;
  const isEndOfFile = !from; // "bytes=-500" requests the last 500 bytes
  const start = isEndOfFile ? Math.max(0, size - Number(to)) : Number(from);
  const end = isEndOfFile || !to ? lastByte : Math.min(Number(to), lastByte);
  return start > end ? 'outside' : { start, end };
}
