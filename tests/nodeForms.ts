import { readFileSync, statSync } from 'node:fs';

// Node sends the forms, and reads their files from the disk: for `jest.mock` of `@/platform/files`.

type FilePart = { uri: string; name: string; type: string };

export const files = {
  appendFile: async (form: FormData, field: string, { uri, name, type }: FilePart) =>
    form.append(field, new Blob([readFileSync(uri.slice('file://'.length))], { type }), name),
  fileSize: async (uri: string) => statSync(uri.replace('file://', '')).size,
};
