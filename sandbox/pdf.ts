/** Returns a minimal PDF file: one page with the given lines. */
export function pdf(lines: string[]) {
  const text = `BT /F1 14 Tf 40 800 Td ${lines.map(line => `(${line}) Tj 0 -24 Td`).join(' ')} ET`
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ]
  let file = '%PDF-1.4\n'
  const references = objects.map((object, index) => {
    // The cross-reference table lists where each object starts, so the length is read before the
    // object is added. Ten digits and the space before the line break give an entry its fixed 20
    // bytes.
    const offset = String(file.length).padStart(10, '0')
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${offset} 00000 n \n`
  })
  const count = objects.length + 1
  // `file` still ends before the table here, so its length is the table's position.
  return `${file}xref\n0 ${count}\n0000000000 65535 f \n${references.join('')}trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
}
