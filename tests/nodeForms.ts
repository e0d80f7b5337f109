import { readFileSync } from 'node:fs';

// Node sends the forms, and reads their files from the disk: for `jest.mock` of `@/platform/files` and of axios.

type FilePart = { uri: string; name: string; type: string };

export const files = {
  appendFile: async (form: FormData, field: string, { uri, name, type }: FilePart) =>
    form.append(field, new Blob([readFileSync(uri.slice('file://'.length))], { type }), name),
};

export const axios = {
  async post(address: string, body: FormData, { headers, signal }: RequestInit) {
    const response = await fetch(address, { method: 'POST', body, headers, signal });
    return { status: response.status, data: await response.text() };
  },
};
