import { readFileSync, statSync } from 'node:fs';

// Lets Node send forms with files from the disk. For `jest.mock('@/platform/files')`.

type FilePart = { uri: string; name: string; type: string };

export const files = {
  appendFile: async (form: FormData, field: string, { uri, name, type }: FilePart) =>
    form.append(field, new Blob([readFileSync(uri.slice('file://'.length))], { type }), name),
  fileSize: async (uri: string) => statSync(uri.replace('file://', '')).size,
};
