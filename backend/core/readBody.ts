import multipart from '@fastify/multipart';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { refuse, Refusal } from './answers';
import { Fields } from './Fields';

const BODY_LIMIT = 100 * 1024 * 1024;

/**
 * Accepts all bodies that phones send: the JSON text `null`, JSON with DELETE, and an empty body with a JSON type. The
 * body of a GET is ignored.
 */
export async function acceptBodies(server: FastifyInstance): Promise<void> {
  await server.register(multipart, {
    limits: { fileSize: BODY_LIMIT, fieldSize: BODY_LIMIT, fields: 1000, files: 100, parts: 1100 },
  });
  server.removeContentTypeParser(['application/json', 'text/plain']);
  server.addContentTypeParser(
    '*',
    { parseAs: 'string', bodyLimit: BODY_LIMIT },
    async (request: FastifyRequest, body: string) => parse(body, request.headers['content-type'] ?? ''),
  );
  // Refuses a form that is too large by its length header, before reading it.
  server.addHook('onRequest', async (request) => {
    if (Number(request.headers['content-length'] ?? 0) > BODY_LIMIT) refuse({ message: 'More than 100 MB' }, 413);
  });
}

export async function readBody(request: FastifyRequest): Promise<Fields> {
  if (request.method === 'GET' || request.method === 'HEAD') return new Fields();
  if (!request.isMultipart()) return request.body instanceof Fields ? request.body : Fields.of(request.body);
  try {
    return await readForm(request);
  } catch (error) {
    const hasStatus = error instanceof Error && 'statusCode' in error; // for example 413, if a file is too large
    if (hasStatus || error instanceof Refusal) throw error;
    return refuse({ message: `The form can't be read: ${String(error)}` }, 400);
  }
}

async function readForm(request: FastifyRequest): Promise<Fields> {
  const fields = new Fields();
  let size = 0;
  for await (const part of request.parts()) {
    if (part.type === 'file') {
      const content = await part.toBuffer();
      size += content.length;
      if (size > BODY_LIMIT) refuse({ message: 'More than 100 MB' }, 413);
      fields.add(part.fieldname, { filename: part.filename ?? '', mime: part.mimetype, content });
    } else {
      fields.add(part.fieldname, part.value);
    }
  }
  return fields;
}

function parse(body: string, type: string): unknown {
  // iOS gives a JSON body the type of a form if the request has no type.
  if (type.startsWith('application/x-www-form-urlencoded') && !body.startsWith('{')) {
    const fields = new Fields();
    for (const [name, value] of new URLSearchParams(body)) fields.add(name, value);
    return fields;
  }
  if (body.trim() === '') return null;
  try {
    return JSON.parse(body);
  } catch {
    return refuse({ message: 'The body is no JSON' }, 400);
  }
}
